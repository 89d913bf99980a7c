import { expect, test } from 'vitest'
import { moves } from './moves'

test.each([
  { move: '置顶', chosen: 'FC', moved: 'FCABDE' },
  { move: '置底', chosen: 'FC', moved: 'ABDEFC' },
  { move: '上升', chosen: 'DAB', moved: 'ABDCEF' },
  { move: '上升', chosen: 'CD', moved: 'ACDBEF' },
  { move: '下降', chosen: 'AB', moved: 'CABDEF' },
  { move: '下降', chosen: 'FCE', moved: 'ABDCEF' },
] as const)('$move of $chosen gives $moved', ({ move, chosen, moved }) => {
  expect(moves[move]([...'ABCDEF'], [...chosen]).join('')).toBe(moved)
})
