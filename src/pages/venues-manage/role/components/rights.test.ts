import { expect, test } from 'vitest'
import type { AccessNode } from '@/records/role'
import { accessId, toggleRight } from './rights'

const node = (id: number, ...children: AccessNode[]): AccessNode => ({ id, name: '', title: '', children })
const leads = node(3, node(4), node(5, node(6)))
const tree = [node(1, node(2)), leads]

test.each([
  ['a parent takes all below it along', '', [3], '3,4,5,6'],
  ['a child is taken back alone', '3,4,5,6', [6], '3,4,5'],
  ['a child stands without its parent', '', [6], '6'],
  ['a parent that goes takes its children along', '1,3,5,6', [3], '1'],
  ['rights that the tree does not know stay', '99,6,2', [4], '2,4,6,99'],
])('%s', (_, before, taps, after) => {
  let granted = new Set(before.split(',').filter(Boolean))
  const find = (nodes: AccessNode[] = [], id: number): AccessNode | undefined =>
    nodes.flatMap((other) => (other.id === id ? [other] : (find(other.children, id) ?? [])))[0]
  for (const id of taps) {
    const tapped = find(tree, id)
    if (tapped) granted = toggleRight(granted, tapped)
  }
  expect(accessId(tree, granted)).toBe(after)
})
