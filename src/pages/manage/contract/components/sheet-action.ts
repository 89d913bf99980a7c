import type { Component } from 'vue'
import type { Tone } from '@/records/common'

/** A row of the sheet of a contract or a template. Those without the right, or with a false `shows`, are left out. */
export interface SheetAction {
  text: string
  icon: Component
  access?: string
  shows?: boolean
  tone?: Tone
  run: () => unknown
}
