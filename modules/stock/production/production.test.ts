import { expect, it } from 'vitest'
import { recipeFigures } from './production'

const clay = { id: 'clay', qty_on_hand: 0.3, stock_value: 3, standard_cost: 99 }
const glaze = { id: 'glaze', qty_on_hand: 0, stock_value: 0, standard_cost: 4 }

it.each([
  ['for a single piece', [{ quantity: 0.1, item: clay }], 1, { cost: 1, possible: 3 }],
  ['of a batch', [{ quantity: 0.4, item: clay }], 4, { cost: 1, possible: 3 }],
  [
    'of what is listed twice',
    [
      { quantity: 0.1, item: clay },
      { quantity: 0.05, item: clay },
    ],
    1,
    { cost: 1.5, possible: 2 },
  ],
  [
    'of what has run out, by its standard cost',
    [
      { quantity: 0.1, item: clay },
      { quantity: 1, item: glaze },
    ],
    1,
    { cost: 5, possible: 0 },
  ],
  ['without components', [], 1, { cost: 0, possible: undefined }],
])('works out cost and possible pieces %s', (_, components, batch, { cost, possible }) => {
  const found = recipeFigures(components, batch)
  expect(found.cost).toBeCloseTo(cost)
  expect(found.possible).toBe(possible)
})
