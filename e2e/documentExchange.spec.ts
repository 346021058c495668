import { readFile } from 'node:fs/promises'
import { PDFDict, PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { expect, type Page, test } from '@playwright/test'
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { newOwner } from './people'
import { signIn } from './signIn'

const run = (text: string) => `<w:r><w:t xml:space="preserve">${text}</w:t></w:r>`
const by = 'w:author="Nora Vik" w:date="2026-10-01T09:00:00Z"'
const body = [
  `<w:p><w:pPr><w:pStyle w:val="H1"/></w:pPr>${run('Payment')}</w:p>`,
  `<w:p>${run('Within ')}<w:del w:id="1" ${by}><w:r><w:delText>thirty</w:delText></w:r></w:del><w:ins w:id="2" ${by}>${run('ninety')}</w:ins>${run(' days, says 佐藤 of Łódź.')}</w:p>`,
  `<w:tbl><w:tr>${['1', 'Stoneware plates, glazed by hand'].map((text) => `<w:tc><w:p>${run(text)}</w:p></w:tc>`).join('')}</w:tr></w:tbl>`,
  '<w:p><w:pPr><w:sectPr><w:pgSz w:w="11906" w:h="16838"/></w:sectPr></w:pPr></w:p>',
  `<w:p>${run('Second page, on its side')}</w:p>`,
  `<w:p><w:pPr><w:pStyle w:val="H1"/></w:pPr>${run('عقد توريد')}</w:p>`,
  '<w:sectPr><w:pgSz w:w="16838" w:h="11906" w:orient="landscape"/></w:sectPr>',
].join('')
const part = (root: string, content: string) => strToU8(`<w:${root} xmlns:w="w">${content}</w:${root}>`)
const agreement = zipSync({
  'word/document.xml': part('document', `<w:body>${body}</w:body>`),
  'word/styles.xml': part('styles', '<w:style w:type="paragraph" w:styleId="H1"><w:name w:val="heading 1"/></w:style>'),
  'word/_rels/document.xml.rels': strToU8(
    '<Relationships><Relationship Id="r1" Type="x/styles" Target="styles.xml"/></Relationships>',
  ),
})

async function save(page: Page, form: string): Promise<Uint8Array> {
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('menuitem', { name: form }).click(),
  ])
  await expect(page.getByRole('menuitem', { name: form })).toBeHidden()
  return new Uint8Array(await readFile(await download.path()))
}

test('a contract comes in from Word with its suggestions, and leaves as Word, as PDF and to be signed', async ({
  page,
}) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln of contracts')
  await signIn(page, email, '/create')
  const choose = (name: string, content: Uint8Array) =>
    page.getByLabel('Import a file').setInputFiles({ name, mimeType: '', buffer: Buffer.from(content) })
  await choose('old.doc', new Uint8Array([0xd0, 0xcf, 0x11, 0xe0]))
  await expect(page.getByText('This is an old Word file.')).toBeVisible()

  await choose('agreement.docx', agreement)
  const text = page.getByRole('textbox', { name: 'Text', exact: true })
  await expect(text.getByRole('heading')).toHaveText(['Payment', 'عقد توريد'])
  await expect(text.getByRole('deletion')).toHaveText('thirty')
  await expect(text.getByRole('insertion')).toHaveText('ninety')

  const word = unzipSync(await save(page, 'Word Document'))
  const written = strFromU8(word['word/document.xml'] ?? new Uint8Array())
  expect(written).toMatch(/<w:del [^>]*w:author="Nora Vik"/)
  // Nobody has set the columns: they are as wide as on the screen.
  const [number = 0, goods = 0] = Array.from(written.matchAll(/<w:gridCol w:w="(\d+)"/g), ([, width]) => Number(width))
  expect(goods).toBeGreaterThan(number * 3)
  // It asks first how pages show what is suggested.
  const goOn = page.getByRole('button', { name: 'Continue' })
  const [saved] = await Promise.all([save(page, 'PDF Document (.pdf)'), goOn.click()])
  const pdf = await PDFDocument.load(saved)
  expect([pdf.getPageCount(), pdf.getTitle()]).toEqual([2, 'agreement'])
  // Letters that no font of documents has are written in the one that the screen shows, and bold in its bold ones.
  const objects = pdf.context.enumerateIndirectObjects().map(([, object]) => object)
  const fonts = objects.map((object) => object instanceof PDFDict && String(object.get(PDFName.of('BaseFont'))))
  expect(fonts).toContainEqual(expect.stringContaining('NotoScripts-Bold'))
  await page.getByRole('tab', { name: 'File' }).click()
  await page.getByRole('button', { name: 'Print Preview' }).click()
  await page.getByText('With the marks').click()
  await goOn.click()
  const pages = page.getByRole('dialog', { name: 'Print Preview' })
  await expect(pages.getByRole('img', { name: 'Page 1' })).toBeVisible()
  await pages.getByRole('img', { name: 'Page 2' }).scrollIntoViewIfNeeded()
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Send to eSign' }).click()
  await page.getByRole('button', { name: 'Show suggestions' }).click()
  await page.getByRole('tab', { name: 'Review' }).click()
  await page.getByRole('button', { name: 'Accept all' }).click()
  await page.getByRole('tab', { name: 'File' }).click()
  await page.getByRole('button', { name: 'Send to eSign' }).click()
  await expect(page.getByRole('heading', { name: 'agreement', level: 1 })).toBeVisible()
  await expect(page.getByText('Within ninety days, says 佐藤 of Łódź.')).toBeVisible()

  // A company that writes on Letter signs this one on the paper that it came with.
  const envelopes = client
    .from('inkvalor_envelopes')
    .select('id, updated_at, content_html')
    .eq('workspace_id', workspace_id)
  const { id, updated_at, content_html } = (await envelopes.single().throwOnError()).data
  const [signerId, fieldId, dayId] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  const field = {
    id: fieldId,
    type: 'signature',
    signerId,
    required: true,
    value: '',
    label: '',
    placementMode: 'inline',
  }
  const change = {
    p_id: id,
    p_workspace_id: workspace_id,
    p_based_on: updated_at,
    p_values: {
      content_html: `${content_html}<p><span data-field="${fieldId}"></span></p><p>Day: <span data-field="${dayId}"></span></p>`,
      fields: [field, { ...field, id: dayId, type: 'date' }],
    },
    p_signers: [{ id: signerId, name: 'Ada Berg', email: `${signerId}@nordhem.example` }],
  }
  await client.rpc('save_envelope', change).throwOnError()
  await page.goto(`/ops/autosign/envelope-editor?id=${id}`)
  await page.getByRole('button', { name: 'Send', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Send', exact: true }).click()
  await expect(page.getByText('Has the email')).toBeVisible()
  const sent = await client.from('inkvalor_envelopes').select('pdf_pages, fields').eq('id', id).single().throwOnError()
  const [short, long] = [595.5, 842.25]
  expect(sent.data.pdf_pages).toMatchObject([
    { width: short, height: long },
    { width: long, height: short },
  ])
  // Each stands beside the words of its line: the second one right below the first.
  const [signature, day] = sent.data.fields as { y: number; height: number }[]
  expect(day!.y - signature!.y - signature!.height).toBeLessThan(0.04)
})
