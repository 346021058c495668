import { expect, it } from 'vitest'
import { buildBriefMessages, isEmptyBrief, parseCampaignBrief } from './campaignBrief'

it('asks only with what is known, and with a part of long pages', () => {
  const asked = (input: Parameters<typeof buildBriefMessages>[0]) => buildBriefMessages(input)[1]!.content
  expect(asked({ goal: 'Sell glazes', offer: ' ', channels: [] })).toBe(
    'Create a campaign brief from these inputs:\n- Campaign goal (plain English): Sell glazes\n\nReturn the JSON object now.',
  )
  expect(asked({ goal: 'x', knowledgeContext: 'k'.repeat(10_000) }).match(/k{100,}/)?.[0]).toHaveLength(4000)
})

it('reads mails and rules in every form that an AI gives them', () => {
  const reply = {
    emailSequence: ['One', { subject_line: 'Two', draft: 'Text' }, 3, { name: 'Empty' }],
    followUpRules: [{ rule: 'Call' }, 'Stop'],
    approvalChecklist: [{ label: 'Prices' }],
  }
  const brief = parseCampaignBrief(`Sure!\n\`\`\`json\n${JSON.stringify(reply)}\n\`\`\``)
  expect(brief).toMatchObject({
    emailSequence: [
      { name: 'Email 1', subject: '', body: 'One' },
      { name: 'Email 2', subject: 'Two', body: 'Text' },
    ],
    followUpRules: ['Call', 'Stop'],
    approvalChecklist: ['Prices'],
  })
  expect(isEmptyBrief(brief)).toBe(false)
  expect(isEmptyBrief(parseCampaignBrief('{}'))).toBe(true)
  expect(() => parseCampaignBrief('I would write to them.')).toThrow('Response was not valid JSON')
  expect(() => parseCampaignBrief('[1]')).toThrow('Response was not a JSON object')
})
