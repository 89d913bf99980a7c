import type { MclassStatus } from '@/records/system'
import { type Handlers, listOf } from '../../core'
import { stamp } from '../../sample/svg'

const states = (entries: Record<string, [name: string, color: string]>) =>
  Object.fromEntries(
    Object.entries(entries).map(([code, [name, color]]) => [code, { name, image: stamp(name, color), is_filtrate: 1 }]),
  )

const mclassStatus: MclassStatus = {
  class: states({ 0: ['待上课', '#348393'], 2: ['请假', '#d98b2b'], 3: ['已签到', '#5f9a6b'], 4: ['旷课', '#c05656'] }),
  manage: states({
    0: ['待开班', '#7a8fb8'],
    1: ['上课中', '#348393'],
    2: ['已结班', '#9a9a9a'],
    3: ['已退班', '#c05656'],
    4: ['已转班', '#8c78b4'],
  }),
  order: states({
    bb: ['报班', '#348393'],
    xb: ['续班', '#5f9a6b'],
    zb: ['转班', '#8c78b4'],
    tb: ['退班', '#c05656'],
    cb: ['撤班', '#9a9a9a'],
  }),
}

export const mclass: Handlers<'mclass'> = {
  Status: () => mclassStatus,
  List: (params, context) => listOf(context, params, context.db.termClasses),
}
