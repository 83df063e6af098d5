/*
 * Tests `useChoice` with a list that is replaced twice: id 2 survives a new order, then gives way
 * to the first item.
 */
import { expect, test } from 'vitest'
import { ref } from 'vue'
import { useChoice } from './choices'

test('a selection stays after its list reloads, unless the selected option is gone', () => {
  const plans = ref([{ id: 1 }, { id: 2 }])
  const chosen = useChoice(() => plans.value)
  expect(chosen.value).toBe(1)
  chosen.value = 2
  plans.value = [{ id: 3 }, { id: 1 }, { id: 2 }]
  expect(chosen.value).toBe(2)
  plans.value = [{ id: 3 }]
  expect(chosen.value).toBe(3)
})
