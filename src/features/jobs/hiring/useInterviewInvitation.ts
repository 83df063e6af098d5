import { reactive } from 'vue'
import { navigationTo } from '@/app/links'
import { usePage } from '@/app/usePage'
import { type LooseList, toArray, type Value } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { openPopup } from '@/platform/popups'
import { showConfirm, showToast } from '@/platform/prompts'
import type { Employer } from '../employer'

/** What the employer has entered. It stays for the next invitation, unless the employer cancels. */
export interface InvitationDraft {
  time: number
  place: string
  job: Value
}

/**
 * Returns a function that invites a person to an interview for one of the employers' open jobs. `job` is selected at
 * first. If there is no open job, the function offers to create one.
 */
export function useInterviewInvitation(whose: () => Employer[] | Promise<Employer[] | undefined>, job?: Value) {
  const page = usePage()
  const entered: InvitationDraft = reactive({ time: 0, place: '', job: '' })
  return async (resume: Value) => {
    const jobs: Choice[] = []
    const employers = await whose()
    if (!employers) return showToast('网络请求出错，请重试')
    for (const employer of employers) {
      const fields = { status: 4, ...employer.jobListFields() }
      const reply = await page.fetchData<LooseList<Choice>>('&p=recruit&do=homeList', fields, { quiet: false })
      if (!reply || !page.onTop) return
      jobs.push(...toArray(reply.data))
    }
    if (jobs.length) await openPopup(() => import('./InterviewInvitation.vue'), { resume, jobs, job, entered })
    else if ((await showConfirm('您尚无招聘中的岗位,是否前往添加?')) && page.onTop)
      navigationTo({ url: employers[0].newJobUrl })
  }
}
