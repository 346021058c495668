import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { createPdf } from '~/packages/core/pdf/createPdf'
import { findWords, plainWords } from './findWords'

it('finds where words end: at their right, and at their left where they are read from the right', async () => {
  const readFromDisk = async (path: string) => new Uint8Array(await readFile(`app/public${path}`))
  const pdf = await createPdf({ title: 'Consent', readFile: readFromDisk })
  await pdf.flow('Name of the patient: ______', 100)
  await pdf.flow('الاسم: ______', 200)
  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const file = await getDocument({ data: await pdf.save() }).promise
  const places = ['Name of the', 'Name of the patient:', 'الاسم'].map((words) => findWords(file, 0, words))
  const [first, whole, name] = await Promise.all(places)
  expect(first!.x).toBeGreaterThan(0.08)
  expect(whole!.x).toBeGreaterThan(first!.x)
  expect(whole!.isFromRight).toBe(false)
  // The blank of the Arabic line lies at the left of its name, up to which it reaches.
  expect(name).toMatchObject({ isFromRight: true })
  expect(await findWords(file, 0, 'اسم الطبيب')).toBeUndefined()
})

it('finds words whose marks a file keeps before their letters', () => {
  expect(plainWords('دوا ًء')).toBe(plainWords('دواءً'))
})
