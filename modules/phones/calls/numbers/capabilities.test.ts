/*
 * Checks the inward SMS and WhatsApp states and the voice state for numbers held here and numbers
 * brought along, under different surroundings. The outward states and the reasons are not
 * compared.
 */
import { expect, it } from 'vitest'
import { computeNumberCapabilities } from './capabilities'

const held = {
  provider: 'twilio',
  number_mode: 'assigned_twilio',
  is_sms_enabled: true,
  is_call_enabled: false,
}
/**
 * Keeps is_sms_enabled true from held, so the grey SMS states below show that this switch doesn't
 * count for an external number.
 */
const brought = { ...held, provider: 'external', number_mode: 'external_forwarding', is_call_enabled: true }

it.each([
  [held, { hasForwarding: false, hasWhatsApp: false }, ['green', 'grey', 'amber']],
  [{ ...held, is_sms_enabled: false }, { hasForwarding: false, hasWhatsApp: true }, ['amber', 'green', 'amber']],
  // Texts never come to a number that sends its calls on.
  [brought, { hasForwarding: true, hasWhatsApp: false }, ['grey', 'grey', 'green']],
  [brought, { hasForwarding: false, hasWhatsApp: false }, ['grey', 'grey', 'grey']],
  [
    { ...brought, number_mode: 'assigned_twilio' },
    { hasForwarding: true, hasWhatsApp: false },
    ['grey', 'grey', 'grey'],
  ],
])('tells what works of %o', (number, around, states) => {
  const { smsIn, whatsappIn, voice } = computeNumberCapabilities(number, around)
  expect([smsIn, whatsappIn, voice]).toEqual(states)
})
