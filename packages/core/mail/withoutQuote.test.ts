import { expect, test } from 'vitest'
import { withoutQuote } from './withoutQuote'

test.each([
  ['Thanks\n\nOn Monday Nadia wrote:\n> It is solved\n\n> Nadia\n', 'Thanks'],
  ['Thanks\n\n-----Original Message-----\nFrom: Nadia', 'Thanks'],
  ['Takk\nMaya\n\n--- Opprinnelig e-post ---\nFra: Nadia <nadia@halden.example>\n\nLøst', 'Takk\nMaya'],
  [
    'Danke\n\nVon: Nadia <nadia@halden.example>\nGesendet: Montag, 4. Mai 2026 10:00\nAn: Ola\nBetreff: Tassen',
    'Danke',
  ],
  ['Merci\n________________________________\nDe : Nadia <nadia@halden.example>\nEnvoyé : lundi\nÀ : Ola', 'Merci'],
  [
    'From: Oslo\nTo: Bergen\nWhen: Monday\nAsk maya@halden.example',
    'From: Oslo\nTo: Bergen\nWhen: Monday\nAsk maya@halden.example',
  ],
  ['> When?\nOn Friday, and this:\n\nthe blue one:', '> When?\nOn Friday, and this:\n\nthe blue one:'],
  ['Thanks\n---\nMats', 'Thanks\n---\nMats'],
  ['> It is solved', '> It is solved'],
])('keeps of %j what is new', (text, own) => expect(withoutQuote(text)).toBe(own))
