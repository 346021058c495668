import { expect, it } from 'vitest'
import { computeNumberCapabilities } from './capabilities'

const held = {
  provider: 'twilio',
  number_mode: 'assigned_twilio',
  is_sms_enabled: true,
  is_call_enabled: false,
  whatsapp_enabled: false,
  whatsapp_provider: null,
}
const brought = { ...held, provider: 'external', number_mode: 'external_forwarding', is_call_enabled: true }

it.each([
  [held, false, ['green', 'grey', 'amber']],
  [
    { ...held, is_sms_enabled: false, whatsapp_enabled: true, whatsapp_provider: 'meta' },
    false,
    ['amber', 'green', 'amber'],
  ],
  [brought, true, ['green', 'grey', 'green']],
  [brought, false, ['grey', 'grey', 'grey']],
  [{ ...brought, number_mode: 'assigned_twilio' }, true, ['grey', 'grey', 'grey']],
])('tells what works of %o', (number, isForwarded, states) => {
  const { smsIn, whatsappIn, voice } = computeNumberCapabilities(number, isForwarded)
  expect([smsIn, whatsappIn, voice]).toEqual(states)
})
