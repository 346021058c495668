import { expect, it } from 'vitest'
import { downloadNameOf } from '~/modules/brand/services/brandFile'
import { isFileAcceptedForClass } from '~/modules/brand/services/fileClasses'

const made = '/storage/v1/object/public/brand-assets/w/1d1b6f0a-3a0e-4c8e-9b0a-0a2b6f1f8a11.svg'

it.each([
  [{ data: { original_name: 'Halden.ai.svg' }, file_url: made }, 'Halden.ai.svg'],
  [{ data: {}, file_url: '/files/logo%20wide.png?v=2' }, 'logo wide.png'],
  [{ data: {}, file_url: made }, 'Logo.svg'],
  [{ data: {}, file_url: 'data:image/svg+xml,<svg viewBox="0 0 7.9 2"/>' }, 'Logo.svg'],
  [{ data: { extension: 'jpg' }, file_url: '/files/4711' }, 'Logo.jpg'],
])('names the file of %j on a device', (asset, name) => {
  expect(downloadNameOf({ name: 'Logo', mime_type: 'image/svg+xml', ...asset })).toBe(name)
})

it.each([
  ['cup.gif', 'image/gif', ['logo', 'element', 'motion_graphic']],
  ['spin.lottie', '', ['motion_graphic']],
  ['cup.JPG', '', ['image', 'logo', 'element']],
  ['price-list.pdf', 'application/pdf', []],
])('takes %s in the sections it belongs to', (name, type, classes) => {
  const all = ['image', 'logo', 'element', 'video', 'audio', 'motion_graphic', 'font']
  expect(all.filter((one) => isFileAcceptedForClass({ name, type }, one))).toEqual(classes)
})
