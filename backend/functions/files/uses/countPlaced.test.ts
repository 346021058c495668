import { expect, it } from 'vitest'
import { placedIn } from './countPlaced'

const thing = { name: '', asset_class: null, file_url: null, colors: null, family: null }
const palette = { ...thing, id: 'palette', colors: { colors: [{ hex: '#33483f' }, { hex: '#ffffff' }] } }
const font = { ...thing, id: 'font', family: 'Funnel Display' }
const logo = { ...thing, id: 'logo' }

it.each([
  [[], ['asset:logo', 'color:#33483F', 'font:funnel display'], ['palette', 'font', 'logo']],
  // One colour of a palette was there before.
  [['color:#33483F', 'asset:logo'], ['color:#33483F', 'asset:logo', 'font:lora'], []],
  // White is in every design.
  [[], ['color:#FFFFFF'], []],
])('knows what of the brand a save has placed', (before, uses, placed) =>
  expect(placedIn([palette, font, logo], { before, uses }).map(({ id }) => id)).toEqual(placed),
)
