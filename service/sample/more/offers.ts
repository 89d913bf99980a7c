import type { CardCombo } from '@/records/card-type'
import type { Course } from '@/records/course'
import type { TermClass } from '@/records/mclass'
import { dateText, dayAt, type Sample } from '../../core'
import { table } from '../table'

declare module '../../core/db' {
  interface MoreRecords {
    termClasses: (TermClass & { venues_id: number })[]
    /** What term classes are taught; their ids are their own. */
    termCourses: Course[]
    cardCombos: CardCombo[]
  }
}

/** `from` and `to` are days from today; 0 places take any number. */
const classes = table<'venue' | 'name' | 'picture' | 'places' | 'members' | 'sold' | 'from' | 'to' | 'price'>(`
  venue | name | picture | places | members | sold | from | to | price
  1 | 零基础入门小班 | 2 | 8 | 6 | 1 | -20 | 40 | 1280
  1 | 倒立突破训练营 | 4 | 6 | 6 | 1 | 5 | 47 | 1680
  1 | 产后修复十二周 | 7 | 0 | 11 | 0 | 12 | 96 | 3600
  1 | 春季塑形班 | 8 | 10 | 9 | 0 | -120 | -30 | 1480
  2 | 湖滨冥想小班 | 9 | 8 | 3 | 1 | -7 | 35 | 980
  3 | 木棉器械基础班 | 6 | 4 | 4 | 1 | -10 | 46 | 2680
`)

const combos = table<'venue' | 'name' | 'cards'>(`
  venue | name | cards
  1 | 新手成长套餐 | 新客三次体验卡 十次卡
  1 | 年度通练加私教 | 通练年卡 私教二十次卡
  2 | 湖滨畅练组合 | 湖滨季卡 湖滨私教十次卡
  3 | 木棉全能组合 | 木棉年卡 器械私教十次卡 木棉储值卡
`)

export const records: Sample<'termClasses' | 'termCourses' | 'cardCombos'> = {
  termClasses: (_, now) =>
    classes.map((row, index) => ({
      id: index + 1,
      venues_id: Number(row.venue),
      name: row.name,
      cover: `pictures/course-${row.picture}.jpg`,
      people_number: Number(row.places),
      shelves: row.sold === '1' ? 1 : 0,
      open_time: dateText(dayAt(now, Number(row.from))),
      end_time: dateText(dayAt(now, Number(row.to))),
      user_count: Number(row.members),
      money: Number(row.price),
    })),

  termCourses: ({ courses }) =>
    courses
      .filter(({ type }) => type === 2)
      .map((course, index) => ({ ...course, id: index + 1, type: 3, name: `${course.name}小班课` })),

  cardCombos: ({ cardTypes }) =>
    combos.map((row, index) => ({
      id: index + 1,
      venues_id: Number(row.venue),
      name: row.name,
      card_group: row.cards.split(' ').flatMap((name) => cardTypes.find((type) => type.name === name)?.id ?? []),
    })),
}
