import { expect, it } from 'vitest'
import { loadWebFont } from './loadWebFont'

it('asks for a typeface once, and never for one of the device', () => {
  for (let time = 0; time < 2; time++) void loadWebFont('Open Sans', [700, 400, 700])
  void loadWebFont('Arial')
  void loadWebFont('')
  const sheets = [...document.head.querySelectorAll('link[id^=google-font]')]
  expect(sheets.map((sheet) => sheet.getAttribute('href')?.split('?')[1])).toEqual([
    'family=Open+Sans:wght@400;700&display=swap',
  ])
})
