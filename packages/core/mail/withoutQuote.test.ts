import { expect, test } from 'vitest'
import { withoutQuote } from './withoutQuote'

test.each([
  ['Thanks\n\nOn Monday Nadia wrote:\n> It is solved\n\n> Nadia\n', 'Thanks'],
  ['Thanks\n\n-----Original Message-----\nFrom: Nadia', 'Thanks'],
  ['Takk\nMaya\n\n--- Opprinnelig e-post ---\nFra: Nadia <nadia@halden.example>\n\nLøst', 'Takk\nMaya'],
  ['> When?\nOn Friday, and this:\n\nthe blue one:', '> When?\nOn Friday, and this:\n\nthe blue one:'],
  ['Thanks\n---\nMats', 'Thanks\n---\nMats'],
  ['> It is solved', '> It is solved'],
])('keeps of %j what is new', (text, own) => expect(withoutQuote(text)).toBe(own))
