/*
 * Checks that the country of a number decides both the voice and the translation, and that a
 * country without a voice gets English for both.
 */
import { expect, it } from 'vitest'
import '~/backend/server/texts/textsIn'
import { spoken } from './say'

it.each([
  ['DE', '<Say language="de-DE">Dieses Gespräch wird aufgezeichnet.</Say>'],
  ['NO', '<Say language="nb-NO">Denne samtalen blir tatt opp.</Say>'],
  ['BR', '<Say language="pt-BR">Esta ligação está sendo gravada.</Say>'],
  // No voice speaks it.
  ['IS', '<Say language="en-US">This call is recorded.</Say>'],
])('tells callers of a number in %s in the language of its voice that they are recorded', (country, said) => {
  expect(spoken('recorded', country)).toBe(said)
})
