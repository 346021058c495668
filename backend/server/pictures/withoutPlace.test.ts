import { expect, it } from 'vitest'
import { withoutPlace } from './withoutPlace'

const hex = (text: string) => Buffer.from(text.replaceAll(' ', ''), 'hex')
const part = (marker: string, content: Buffer) =>
  Buffer.concat([hex(`ff${marker}`), hex((content.length + 2).toString(16).padStart(4, '0')), content])
const place = Buffer.from('59.91 N 10.75 E')
/** Turned by a quarter, with a place after the list of notes. */
const exif = Buffer.concat([
  Buffer.from('Exif\0\0'),
  hex('4d4d002a00000008 0001 0112 0003 00000001 00060000 00000000'),
  place,
])
const scan = Buffer.concat([part('da', hex('0000')), hex('12ff00ffd034')])

it('takes the place out of a JPEG, keeps how it is turned, and drops the film behind it', () => {
  const table = part('db', hex('ffd9'))
  const photo = Buffer.concat([hex('ffd8'), part('e1', exif), table, scan, table, scan, hex('ffd9'), place])
  const clean = withoutPlace(photo)
  expect(clean.includes(place)).toBe(false)
  expect(clean.subarray(38)).toEqual(Buffer.concat([table, scan, table, scan, hex('ffd9')]))
  // What is left says the same again.
  expect(withoutPlace(clean)).toEqual(clean)
  expect(clean.readUInt16LE(2 + 28)).toBe(6)
})

it('takes it out of PNG and WebP, too', () => {
  const chunk = (name: string, content: Buffer) =>
    Buffer.concat([hex(content.length.toString(16).padStart(8, '0')), Buffer.from(name), content, hex('00000000')])
  const png = [hex('89504e470d0a1a0a'), chunk('IHDR', hex('01')), chunk('eXIf', place), chunk('IEND', hex(''))]
  expect(withoutPlace(Buffer.concat(png))).toEqual(Buffer.concat([png[0]!, png[1]!, png[3]!]))

  const webp = hex(
    '52494646 00000000 57454250 56503858 02000000 0c00 45584946 03000000 31323300 56503820 02000000 abcd',
  )
  expect(withoutPlace(webp)).toEqual(hex('52494646 18000000 57454250 56503858 02000000 0000 56503820 02000000 abcd'))
})
