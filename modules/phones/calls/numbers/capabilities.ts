/*
 * Works out which channels a number can use, as a colour for each direction and a reason to show
 * beside it. The provider decides first: for a number that isn't external, the SMS and voice
 * switches choose between green and amber. For an external one SMS is grey, and voice depends on
 * its mode and on whether forwarding exists. WhatsApp follows the workspace alone, whatever the
 * number is.
 */
import { text, type Text } from '~/packages/core/text'
import type { ManagedNumber } from './numbersData'

/** It works, is set up but switched off, or cannot be had with this number. */
export type ChannelState = 'green' | 'amber' | 'grey'
export type Channel = 'sms' | 'whatsapp' | 'voice'
export type Capabilities = {
  smsIn: ChannelState
  smsOut: ChannelState
  whatsappIn: ChannelState
  whatsappOut: ChannelState
  voice: ChannelState
  /**
   * Keyed by channel, not by direction. A reason isn't always a complaint: a forwarded number with
   * voice on is green and still says who answers.
   */
  reasons: Partial<Record<Channel, Text>>
}

const words = {
  smsOff: text('phone:channels.smsOff', 'Number is provisioned but SMS isn’t enabled. Toggle SMS on in Configure.'),
  voiceOff: text('phone:channels.voiceOff', 'AI voice is off for this number. Turn it on to answer calls.'),
  forwarded: text('phone:channels.forwarded', 'Forwarded calls are answered by AI.'),
  forwardedOff: text(
    'phone:channels.forwardedOff',
    'Calls forward here but AI voice is off. Turn it on to answer calls.',
  ),
  smsOutside: text('phone:channels.smsOutside', 'For SMS you need a number that you get here'),
  voiceOutside: text('phone:channels.voiceOutside', 'External caller ID — voice handled by your existing carrier.'),
  whatsappOff: text('phone:channels.whatsappOff', 'Connect WhatsApp in the settings of tickets'),
}

type Number = Pick<ManagedNumber, 'provider' | 'number_mode' | 'is_sms_enabled' | 'is_call_enabled'>
type Around = { hasForwarding: boolean; hasWhatsApp: boolean }

/** What a number can do, and what is missing where it can't. */
export function computeNumberCapabilities(number: Number, { hasForwarding, hasWhatsApp }: Around): Capabilities {
  const { provider, number_mode, is_sms_enabled, is_call_enabled } = number
  const whatsapp = hasWhatsApp ? 'green' : 'grey'
  // Builds the result for all branches, giving both directions of a channel the same state. The
  // WhatsApp reason is added here; spreading false adds nothing, so the key is absent when
  // WhatsApp is there.
  const of = (sms: ChannelState, voice: ChannelState, reasons: Capabilities['reasons']): Capabilities => ({
    smsIn: sms,
    smsOut: sms,
    whatsappIn: whatsapp,
    whatsappOut: whatsapp,
    voice,
    reasons: { ...reasons, ...(!hasWhatsApp && { whatsapp: words.whatsappOff }) },
  })
  // Neither forwarding nor number_mode matters here. With SMS on and calls off this gives green
  // and amber, and a reason for voice only.
  if (provider !== 'external')
    return of(is_sms_enabled ? 'green' : 'amber', is_call_enabled ? 'green' : 'amber', {
      ...(!is_sms_enabled && { sms: words.smsOff }),
      ...(!is_call_enabled && { voice: words.voiceOff }),
    })
  // Only its calls are sent on.
  if (number_mode === 'external_forwarding' && hasForwarding)
    return of('grey', is_call_enabled ? 'green' : 'amber', {
      sms: words.smsOutside,
      voice: is_call_enabled ? words.forwarded : words.forwardedOff,
    })
  // Reached by an external number in another mode, or one in forwarding mode while hasForwarding
  // is false. Its call switch makes no difference: voice is grey even when is_call_enabled is
  // true.
  return of('grey', 'grey', { sms: words.smsOutside, voice: words.voiceOutside })
}
