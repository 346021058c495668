import { expect, it } from 'vitest'
import { templateEnvelopeStats } from '~/modules/legal/services/signing/envelopes'
import { writeFieldDate } from '~/packages/core/signing/writeFieldDate'
import {
  forgetProgress,
  keepAnswer,
  nextMissing,
  withProgress,
} from '~/modules/legal/services/signingPage/signingFields'
import type { SigningField } from '~/packages/core/signing/openedSigning'
import { completedDetail } from './completedDetail'
import { checkFieldsBeforeSend } from './editor/checkFieldsBeforeSend'
import { boxOnPage } from './editor/fieldKinds'
import { placeMark, placeOfField, withoutLine, withoutPlace, withPlaces } from './editor/placeMark'
import { parseRecipientsCsv } from './recipients/parseRecipientsCsv'
import { pageStarts } from '~/modules/exchange/services/pdf/pageStarts'
import { scheduledInstant } from './sending/useSendEnvelope'
import { mustBeSettled, withNewIds } from './startEnvelope'

it.each([
  ['', [], ['CSV file is empty']],
  ['Name,Email\n"Ann Moe", ANN@Kiln.example ', ['Ann Moe ann@kiln.example'], []],
  ['Name,Email\nAnn;ann@kiln.example', [], ['Line 2: Missing name or email']],
  ['Navn;E-post\nÅse;ase@kiln.example', ['Åse ase@kiln.example'], []],
  ['Courriel;Nom;Prénom\nlea@kiln.example;Durand;Léa', ['Léa Durand lea@kiln.example'], []],
  ['"Moe, Ann","ann@kiln.example"\r\nBen,ben@kiln.example', ['Moe, Ann ann@kiln.example', 'Ben ben@kiln.example'], []],
  ['Ann,ann@email.example', ['Ann ann@email.example'], []],
  ['Ann,ann@kiln.example\n\n,ben@kiln.example', ['Ann ann@kiln.example'], ['Line 3: Name is empty']],
  ['Moe, Ann\tann@kiln.example\nBen\tben', ['Moe, Ann ann@kiln.example'], ['Line 2: Invalid email "ben"']],
])('reads the people of a list: %j', (text, people, errors) => {
  const found = parseRecipientsCsv(text)
  expect(found.valid.map(({ name, email }) => `${name} ${email}`)).toEqual(people)
  expect(found.errors).toEqual(errors)
})

const signer = (id: string, recipientType?: 'cc') => ({
  id,
  name: id,
  email: `${id}@kiln.example`,
  order: 1,
  recipientType,
})
const field = (signerId: string) => ({
  id: `field ${signerId}`,
  type: 'signature' as const,
  signerId,
  required: true,
  value: '',
  label: '',
  placementMode: 'inline' as const,
})

it.each([
  [[field('Ann')], [signer('Ann'), signer('Ben'), signer('Cy', 'cc')], 'Please add at least one field for: Ben'],
  [[], [signer('Ann')], 'Please add at least one field before sending the envelope.'],
  [[], [signer('Cy', 'cc')], 'Add at least one person who signs'],
  [[field('Ann'), field('gone')], [signer('Ann')], 'A field belongs to nobody. Choose who fills it in, or delete it'],
  [[field('Ann')], [signer('Ann'), signer('Cy', 'cc')], undefined],
])('knows what is missing before sending (%#)', (fields, signers, problem) => {
  expect(checkFieldsBeforeSend(fields, signers)).toBe(problem)
})

it('places fields one after the other, never within each other', () => {
  const article = document.createElement('article')
  article.innerHTML = '<p>Agreed.</p>'
  const placed = ['a', 'b', 'c'].map((id) => {
    const mark = document.createElement('span')
    mark.dataset.field = id
    // Beside the text, browsers name the nearest place: within the mark that came last.
    const range = document.createRange()
    range.selectNodeContents(article.querySelector('[data-field]:last-of-type') ?? article)
    placeMark(article, mark, range)
    mark.innerHTML = '<button>Sign</button>'
    return { ...field('Ann'), id, placementMode: 'inline' as const }
  })
  for (const mark of article.querySelectorAll('[data-field]')) mark.replaceChildren()
  const marks = ['a', 'b', 'c'].map((id) => `<span data-field="${id}"></span>`)
  expect(article.innerHTML).toBe(`<p>Agreed.${marks.join('')}</p>`)
  const lost = withoutPlace(placed, '<p><span data-field="b"></span></p>')
  expect(lost.map(({ id }) => id)).toEqual(['a', 'c'])
  expect(withoutPlace(placed, withPlaces('<p><span data-field="b"></span></p>', lost))).toEqual([])
})

it.each([
  ['Na|me: ________', 'Name: #'],
  ['Pl|ace and date: ________', 'Place and date: #'],
  ['Name: ___|_____', 'Name: #'],
  ['Name: ________ |', 'Name: # '],
  ['Name: ____ Da|te: ____ Place', 'Name: ____ Date: # Place'],
  ['Name: ____ Date: ____ Pl|ace', 'Name: ____ Date: ____ Place#'],
  ['Ort: ..........|', 'Ort: #'],
  ['The ten|ant. Name: ____', 'The tenant.# Name: ____'],
  ['|The tenant', '#The tenant'],
])('puts a field on the line to write on, else behind the word: %s', (clicked, expected) => {
  const text = clicked.replace('|', '')
  const at = placeOfField(text, clicked.indexOf('|'))
  const mark = '<span data-field="a"></span>'
  expect(withoutLine(text.slice(0, at) + mark + text.slice(at), 'a').replace(mark, '#')).toBe(expected)
})

it('plans by the clock of the chosen zone, on both sides of a change of clocks', () => {
  const plan = { sendNow: false, scheduledTime: '09:30', timezone: 'America/New_York', expiresAfterDays: 30 }
  expect(scheduledInstant({ ...plan, scheduledDate: '2026-03-06' })?.toISOString()).toBe('2026-03-06T14:30:00.000Z')
  expect(scheduledInstant({ ...plan, scheduledDate: '2026-03-09' })?.toISOString()).toBe('2026-03-09T13:30:00.000Z')
  expect(scheduledInstant(plan)).toBeUndefined()
})

it('counts how the envelopes of a template have ended', () => {
  const rows = ['completed', 'completed', 'completed', 'voided', 'draft'].map((status) => ({
    template_id: 'a',
    status,
  }))
  expect(templateEnvelopeStats([...rows, { template_id: 'b', status: 'expired' }], 'a')).toMatchObject({
    total: 5,
    lost: 1,
    successRate: 75,
  })
  expect(templateEnvelopeStats(rows.slice(4), 'a').successRate).toBeNull()
})

it('gives a copy its own people and fields, in the same places of the text', () => {
  const own = withNewIds([signer('Ann')], [field('Ann')], '<p><span data-field="field Ann"></span></p>')
  expect(own.fields[0]?.signerId).toBe(own.signers[0]?.id)
  expect(own.contentHtml).toBe(`<p><span data-field="${own.fields[0]?.id}"></span></p>`)
  expect(own.signers[0]?.id).not.toBe('Ann')
})

it('lets nobody sign a text in which something is only suggested', () => {
  const mark = (kind: string) => `<span data-suggestion-${kind}="" data-suggestion-id="a">640</span>`
  expect(() => mustBeSettled(`<p>${mark('delete')}${mark('insert')} plates</p>`)).toThrow('2 suggestions')
  expect(() => mustBeSettled('<p>640 plates</p>')).not.toThrow()
})

it('keeps fields on their page, and days the same in every zone', () => {
  expect(boxOnPage({ page: 1, x: 0.95, y: -0.2, width: 0.3, height: 0.05 })).toMatchObject({ x: 0.7, y: 0 })
  expect(writeFieldDate('2026-03-10')).toBe('10/03/2026')
  expect(writeFieldDate('2026-03-10', 'mm/dd/yyyy')).toBe('03/10/2026')
})

it.each([
  [
    'between two lines',
    [
      [80, 95],
      [95, 110],
    ],
    [0, 95],
  ],
  [
    'above a heading whose text would begin on the next page',
    [
      [70, 105],
      [80, 95],
      [95, 110],
    ],
    [0, 70],
  ],
  ['within a row that no page has room for', [[50, 180]], [0, 100]],
  ['where a page is wanted', [[20, 30]], [0, 40, 140], [40]],
])('turns the page %s', (_, whole, starts, wanted: number[] = []) => {
  const stretches = whole.map(([top = 0, bottom = 0]) => ({ top, bottom }))
  expect(pageStarts(stretches, { length: 170, room: 100, wanted })).toEqual(starts)
})

it('has less room on pages that say the head of a table again', () => {
  const above = (start: number) => (start > 0 ? 20 : 0)
  expect(
    pageStarts(
      [[170, 190]].map(([top = 0, bottom = 0]) => ({ top, bottom })),
      { length: 190, room: 100, wanted: [], above },
    ),
  ).toEqual([0, 100, 170])
})

const signingField = (id: string, type: SigningField['type'], value = ''): SigningField => ({
  id,
  type,
  value,
  label: '',
  required: true,
  page: 0,
  x: 0,
  y: 0,
  width: 0.2,
  height: 0.03,
})

it('leads to the next empty field, and from the last one to the first', () => {
  const fields = [signingField('a', 'checkbox'), signingField('b', 'text', 'Oak'), signingField('c', 'signature')]
  const order = ['b', 'a', 'c']
  expect([-1, 1, 2].map((place) => nextMissing(fields, order, place))).toEqual([1, 2, 1])
  expect(nextMissing([fields[1]!], ['b'])).toBe(-1)
})

it('finds what was filled in before, and a signature in the same tab alone', () => {
  const fields = [signingField('a', 'text'), signingField('b', 'signature'), signingField('c', 'name')]
  const signer = { name: 'Nora Vik', email: 'nora@lumen.example' }
  const found = () => withProgress(fields, 'signing x', signer).map(({ value }) => value)
  keepAnswer(fields[0]!, 'Oak', 'signing x')
  keepAnswer(fields[1]!, 'data:image/png;base64,AA==', 'signing x')
  expect(found()).toEqual(['Oak', 'data:image/png;base64,AA==', 'Nora Vik'])
  sessionStorage.clear()
  expect(found()).toEqual(['Oak', '', 'Nora Vik'])
  forgetProgress('signing x')
  expect(found()).toEqual(['', '', 'Nora Vik'])
})

it.each([
  ['a job offer', { metadata: { source_type: 'offer' } }, undefined],
  [
    'a deal',
    { metadata: { deal_id: 'd' }, agreement: { deal_id: 'd', total: 40 } },
    { linkedEntityId: 'd', total: 40 },
  ],
  ['a proposal', { metadata: {}, agreement: { deal_id: 'd', proposal_id: 'p' } }, { linkedEntityId: 'p' }],
  ['a sum alone', { metadata: { total: 12 } }, { linkedEntityId: null, total: 12 }],
])('tells others of %s that all have signed only where there is something to bill', (_, envelope, told) => {
  const detail = completedDetail('w', { id: 'e', ...envelope })
  if (told) expect(detail).toMatchObject({ workspaceId: 'w', envelope: { id: 'e', ...told } })
  else expect(detail).toBeUndefined()
})
