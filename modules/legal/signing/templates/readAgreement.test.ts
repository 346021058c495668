// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { formatsOf, readAgreement } from './readAgreement'

it('turns the places of a paper into fields, and leaves out empty tables', async () => {
  const paper = `<p>Between us and ⟦name⟧, ⟦email⟧</p><table><thead><tr><th>Item</th></tr></thead><tbody></tbody></table>
    <div class="sign"><div class="sign-line"></div>Client</div><div class="sign"><div class="sign-line"></div>Us</div>`
  const { html = '', fields, signers } = await readAgreement(new File([paper], 'rental.html'), 'text')
  expect(signers).toHaveLength(2)
  const [client, we] = signers.map(({ id }) => id)
  expect(fields.map(({ type, signerId }) => [type, signerId])).toEqual([
    ['signature', client],
    ['signature', we],
    ['name', client],
    ['email', client],
  ])
  for (const { id } of fields) expect(html).toContain(`data-field="${id}"`)
  expect(html).not.toMatch(/Item|⟦/)
})

it.each([
  ['terms.PDF', ['pages']],
  ['terms.docx', ['text', 'pages']],
  ['terms.htm', ['text']],
])('offers for %s the forms %j', (name, formats) => {
  expect(formatsOf(new File(['x'], name))).toEqual(formats)
})

it('refuses what is no agreement', async () => {
  await expect(readAgreement(new File(['x'], 'photo.png'), 'text')).rejects.toThrow('Choose a PDF')
  await expect(readAgreement(new File(['<p> </p>'], 'empty.html'), 'text')).rejects.toThrow('Nothing can be read')
})
