import { expect, it } from 'vitest'
import { toEditorBrand } from './toEditorBrand'

it('gives colours and typefaces of a kit the part that they play in a design', () => {
  const kit = {
    id: 'k',
    name: 'Kiln',
    is_default: true,
    texts: null,
    colors: [
      { hex: '#33483f' },
      { name: 'Sand', hex: '#f4ead9', usage: 'Backgrounds' },
      { name: 'Ochre', hex: '#c9923a' },
    ],
    fonts: [{ family: 'Funnel Display', label: 'Titles', weights: [700] }, { family: 'Golos Text' }],
  }
  const assets = [
    { file_url: '/palette.json', mime_type: 'application/json' },
    { file_url: '/logo.svg', mime_type: 'image/svg+xml' },
  ]
  expect(toEditorBrand(kit, assets)).toMatchObject({
    colors: [
      { name: 'Color 1', role: 'primary' },
      { name: 'Sand', role: 'background' },
      { name: 'Ochre', role: 'accent' },
    ],
    fonts: [
      { name: 'Titles', role: 'heading', weight: '700' },
      { name: 'Golos Text', role: 'body' },
    ],
    logoUrl: '/logo.svg',
  })
})
