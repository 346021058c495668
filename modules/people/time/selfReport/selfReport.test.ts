import { expect, it } from 'vitest'
import { normalizeSelfReport } from './selfReport'

const read = (answer: object) => normalizeSelfReport(JSON.stringify(answer), 'kiln-1')

it('takes from an answer what fits the report', () => {
  const result = { title: 'Cracks', target: '12.6', unit: 'cups' }
  const objective = {
    objective: 'Fewer cracks',
    keyResults: [result, { title: '', target: 3 }, { ...result, target: -3 }],
  }
  const suggestion = read({ okrs: [...Array<object>(5).fill(objective)], suggestedTitle: 'x'.repeat(90) })
  expect(suggestion?.okrs).toHaveLength(4)
  expect(suggestion?.suggestedTitle).toHaveLength(80)
  expect(suggestion?.okrs[0]?.keyResults).toEqual([
    { title: 'Cracks', target: 13, unit: 'count' },
    { title: 'Cracks', target: 1, unit: 'count' },
  ])
  expect(read({ roleSummary: ' Runs the kilns ' })).toMatchObject({
    suggestedTitle: 'Contributor',
    roleSummary: 'Runs the kilns',
    okrs: [],
  })
  expect([read({}), normalizeSelfReport('Sorry', 'kiln-1')]).toEqual([undefined, undefined])
})
