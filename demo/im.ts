import type { Module } from './city.ts'
import forms from './forms.ts'

export default {
  ...forms,
  getSetInfo: () => ({ type: 1 }),
} satisfies Module
