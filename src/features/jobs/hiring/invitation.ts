import { navigationTo } from '@/app/links'
import { usePage } from '@/app/page'
import { type Id, itemsOf, type Loose } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { openPopup } from '@/platform/popups'
import { confirmed } from '@/platform/prompts'
import type { Employer } from '../employer'

/**
 * Invites somebody to an interview for one of the employer's open jobs, at first the one in whose name the page is open;
 * without any it leads to the form for one. Says whether the invitation went out.
 */
export function useInvitation(employer: Employer, job?: Id) {
  const page = usePage()
  return async (resume: Id) => {
    const reply = await page.ask<Loose<Choice>>('&p=recruit&do=homeList', { status: 4, ...employer.jobs() })
    if (!reply || !page.onTop) return false
    const jobs = itemsOf(reply.data)
    if (jobs.length) return openPopup<boolean>(() => import('./Invitation.vue'), { resume, jobs, job })
    if ((await confirmed('您尚无招聘中的岗位,是否前往添加?')) && page.onTop) navigationTo({ url: employer.newJob })
    return false
  }
}
