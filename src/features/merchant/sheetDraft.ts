import { type Ref, ref, watch } from 'vue'
import { cloneJson, createFormMerger } from '@/app/mergeForm'
import { conflictTexts } from '@/app/staleCheck'
import { showAlert } from '@/platform/prompts'

/**
 * A draft of one part of a form. The user edits it in a sheet and saves it with 确定 (OK). Fields that the user hasn't
 * changed follow the form, which contains the latest changes by colleagues.
 * `saved` returns undefined if a colleague has deleted the part. The draft then stays.
 */
export function useSheetDraft<T>(saved: () => T | undefined) {
  const draft = ref() as Ref<T>
  let form = createFormMerger<T>()
  function follow() {
    const now = saved()
    if (now) draft.value = form.merge(draft.value, cloneJson(now))
  }
  function reset() {
    form = createFormMerger()
    follow()
  }
  reset()
  watch(() => JSON.stringify(saved()), follow)

  /**
   * Returns whether a colleague has changed a field that the user has changed, too. Reports each conflict only once.
   */
  function warnOfConflicts() {
    const news = conflictTexts('别人刚刚也改了这里，再次确定将以您填写的为准', form.conflicts.splice(0))
    if (news.length) void showAlert(news.filter(Boolean).join('\n'))
    return news.length > 0
  }
  const isUntouched = () => JSON.stringify(draft.value) === JSON.stringify(saved())
  return { draft, reset, warnOfConflicts, isUntouched }
}
