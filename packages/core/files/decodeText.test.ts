import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { decodeText } from './decodeText'

const bytesOf = (hex: string) => Uint8Array.from(Buffer.from(hex, 'hex'))

it('reads Unicode of one and two bytes, and what older western programs write', () => {
  expect(decodeText(new TextEncoder().encode('Ærlig 山'))).toBe('Ærlig 山')
  expect([decodeText(bytesOf('feff00c5')), decodeText(bytesOf('fffec500'))]).toEqual(['Å', 'Å'])
  expect([decodeText(bytesOf('fffe0000c500000010f60100')), decodeText(bytesOf('0000feff000000c5'))]).toEqual([
    'Å😐',
    'Å',
  ])
  expect(decodeText(bytesOf('1b24423b331b2842'))).toBe('山')
  expect(decodeText(bytesOf('8e8196bc2c8f5a8f8a0a8e52936391be9859'))).toBe('氏名,住所\n山田太郎')
  expect(decodeText(bytesOf('93fa95742c934597760abb2cccd8bad020b6ccb420b6d3'))).toBe('日付,摘要\nｻ,ﾌﾘｺﾐ ｶﾌｴ ｶﾓ')
  // One damaged sign changes no other.
  expect(decodeText(Buffer.concat([Buffer.from('«Blåbær» “Å” '), Buffer.from([0xe5])]))).toBe('«Blåbær» “Å” \ufffd')
  // The beginning of a longer text.
  expect(decodeText(new TextEncoder().encode('Kjøp blåbær').subarray(0, 9), true)).toBe('Kjøp bl')
  expect(decodeText(Buffer.from('«Åse», ¿Él? 25 °C ········ größe', 'latin1'))).toBe('«Åse», ¿Él? 25 °C ········ größe')
  expect(decodeText(bytesOf('803520962049926d20696e'))).toBe('€5 – I’m in')
})

it.each([
  ['older Japanese', 'bbe1cccb2cbdbabdea0abbb3c5c4c2c0cfba'],
  ['Chinese', 'd0d5c3fb2cb5d8d6b70acdf5d0a1c3f72cb1b1bea9'],
  ['Korean', 'c0ccb8a72cc1d6bcd20ab1e8c3b6bcf62cbcadbfef'],
  ['Chinese of Taiwan', 'a96da6572ca6eda77d0aa4fda470a9fa2cbb4fa55fa5ab0a'],
])('says of %s without Unicode how it can be read', (_, hex) =>
  expect(() => decodeText(bytesOf(hex))).toThrow('Save it as UTF-8'),
)

it.each([
  ['sk', 'Ťahaňová; Ľuboš Čížik', '8d616861f26f76e13b20bc75626f9a20c8ed9e696b'],
  ['ru', 'Иван', 'c8e2e0ed'],
  ['sr-Latn', 'Đorđe', 'd06f72f065'],
  ['ja', '山田', '8e529363'],
  ['ja', 'Name\nｶﾌｴ ｶﾓ', '4e616d650ab6ccb420b6d3'],
])('reads what older programs write where people read %s', (language, found, hex) => {
  translations.changeLanguage(language)
  expect(decodeText(bytesOf(hex))).toBe(found)
  translations.changeLanguage('en')
})
