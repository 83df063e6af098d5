import { type Ref, ref, watch } from 'vue'
import { copyOf, mergingForm } from '@/app/mergeForm'
import { showMessage } from '@/platform/prompts'

/**
 * What is typed in a sheet over a form, until it is confirmed there. All else follows the form, which learns what colleagues
 * have changed. Nothing is `saved` once they have deleted it: then the draft stays.
 */
export function useSheetDraft<T>(saved: () => T | undefined) {
  const draft = ref() as Ref<T>
  let form = mergingForm<T>()
  function follow() {
    const now = saved()
    if (now) draft.value = form.merge(draft.value, copyOf(now))
  }
  function startOver() {
    form = mergingForm()
    follow()
  }
  startOver()
  watch(() => JSON.stringify(saved()), follow)

  /** Whether a colleague has changed the same as its user, who reads that once. */
  function isDisputed() {
    const conflicts = form.conflicts.splice(0)
    const news = conflicts.map(({ row, isGone, ours, theirs }) => {
      const name = row && `${row}：`
      if (isGone) return `${name}已被删除`
      return typeof theirs === 'object' ? '' : `${name}${theirs ?? ''}（您填写的是${ours ?? ''}）`
    })
    const text = '别人刚刚也改了这里，再次确定将以您填写的为准'
    if (conflicts.length) void showMessage([text, ...news].filter(Boolean).join('\n'))
    return conflicts.length > 0
  }
  return { draft, startOver, isDisputed }
}
