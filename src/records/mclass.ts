import type { Flag } from './common'

/** A term class: a group of members who take a run of lessons together. */
export interface TermClass {
  id: number
  name: string
  cover: string
  /** 0 takes any number. */
  people_number: number
  /** 1 while it is on sale. */
  shelves: Flag
  open_time: string
  end_time: string
  user_count: number
  money: number
}
