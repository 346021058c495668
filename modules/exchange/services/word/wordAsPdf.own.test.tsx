import { expect, it, vi } from 'vitest'
import { defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { isPictureAddress } from '~/shared/writing/editor/textKit'
import { wordAsPdf } from './wordAsPdf'

const drawn = vi.hoisted(() => vi.fn(async (_name: string, _html: string) => ({ file: new Blob() })))
vi.mock('~/modules/documents/services/documentAsPdf', () => ({ documentAsPdf: drawn }))

it('gives pictures an address that pages take', async () => {
  const html = '<section><p><img src="/word-picture-1"></p><p><img src="/word-picture-2"></p></section>'
  const picture = (name: string) => new File([name], name, { type: 'image/png' })
  const pictures = new Map([1, 2].map((at) => [`/word-picture-${at}`, picture(`${at}.png`)]))
  await wordAsPdf({ html, pictures, settings: defaultPageSettings, comments: [], missing: new Map() }, 'Supply')
  const addresses = Array.from(drawn.mock.lastCall?.[1].matchAll(/src="([^"]+)"/g) ?? [], ([, address = '']) => address)
  expect(addresses.map((address) => isPictureAddress(address))).toEqual([true, true])
  expect(addresses.every((address) => address.startsWith('data:image/png'))).toBe(true)
})
