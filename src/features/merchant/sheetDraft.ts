import { type Ref, ref, watch } from 'vue'
import { cloneJson, createFormMerger } from '@/app/mergeForm'
import { conflictText } from '@/app/staleCheck'
import { showMessage } from '@/platform/prompts'

/**
 * A draft of a part of a form, for the sheet in which it is changed until "确定". Whatever nobody has typed there follows the form,
 * which learns what colleagues have changed. If they have deleted the part, nothing is `saved`, and the draft stays.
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

  /** Whether a colleague has changed the same field as the user, who is told so once. */
  function warnOfConflicts() {
    const conflicts = form.conflicts.splice(0)
    const text = '别人刚刚也改了这里，再次确定将以您填写的为准'
    if (conflicts.length) void showMessage([text, ...conflicts.map(conflictText)].filter(Boolean).join('\n'))
    return conflicts.length > 0
  }
  const isUntouched = () => JSON.stringify(draft.value) === JSON.stringify(saved())
  return { draft, reset, warnOfConflicts, isUntouched }
}
