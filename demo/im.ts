import type { Module } from './city.ts'

export default {
  getSetInfo: () => ({ type: 1 }),
} satisfies Module
