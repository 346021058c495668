import { expect, it } from 'vitest'
import { findInSource, replacePart, sourceOf, usualHtml, withText } from '~/shared/documents/documentSource'
import { newProposalForm } from './editor/useProposalForm'
import { itemsOf, newItem, paperOf, signingProgress } from './proposals'

it('counts who has signed of those who were asked, by the last envelope', () => {
  const envelope = (id: string, ...statuses: string[]) => ({
    id,
    status: 'sent',
    metadata: { proposal_id: 'p' },
    signers: statuses.map((status) => ({ status, recipient_type: status === 'copy' ? 'cc' : 'signer' })),
  })
  const progress = signingProgress([
    envelope('first', 'signed'),
    envelope('second', 'signed', 'pending', 'copy'),
    { ...envelope('other', 'signed'), metadata: null },
  ])
  expect([...progress]).toEqual([
    ['p', { envelopeId: 'second', envelopeStatus: 'sent', signedCount: 1, totalSigners: 2 }],
  ])
})

it('draws on paper what the lines come to', () => {
  const items = [newItem({ name: 'Plate', quantity: 3, unit_price: 18.35 }), newItem()]
  const discount = { type: 'percent' as const, value: 10 }
  const form = newProposalForm({ type: 'proposal', currency: 'EUR', items, discount, taxRate: 25 })
  const paper = paperOf(form, { company: null, contact: null }, '2026-05-14')
  expect(paper).toMatchObject({ subtotal: 55.05, discount: 5.51, tax_amount: 12.39, total: 61.93 })
  expect(paper.items).toHaveLength(1)
  expect(itemsOf([{ name: 'Cup', quantity: 0 }])).toMatchObject([{ quantity: 1, unit_price: 0, description: '' }])
})

it('writes the text of a document and leaves its dress alone', () => {
  const html = usualHtml('proposal', 'editorial')
  const { before, text, after } = sourceOf(html)
  expect(text).not.toMatch(/<style|zorvex-doc/)
  expect(withText(html, '<p>New</p>')).toBe(`${before}<p>New</p>${after}`)
  expect(sourceOf(withText(html, '<p>New</p>')).text).toBe('<p>New</p>')
  const [start, end] = findInSource(text, 'Scope & investment', 0)!
  expect(text.slice(start, end)).toBe('Scope &amp; investment')
  const part = { text: text.slice(start, end), start, end }
  expect(replacePart(text, part, 'Costs')).toContain('>Costs</h2>')
  expect(replacePart(`x${text}`, part, 'Costs')).toBeUndefined()
})
