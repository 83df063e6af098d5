/*
 * Adds a fixed settings reply to the actions from `forms`.
 */
import type { Module } from './city.ts'
import forms from './forms.ts'

export default {
  ...forms,
  getSetInfo: () => ({ type: 1, is_card: 1, is_recruit: 1, is_resume: 0, resume_id: '' }),
} satisfies Module
