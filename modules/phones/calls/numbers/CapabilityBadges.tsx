/*
 * Shows a badge each for SMS, WhatsApp and voice, coloured by the state that
 * `computeNumberCapabilities` finds for the channel. `CapabilityBadges` gathers what this needs
 * beyond the number itself and hands every badge its state and, if there is one, a reason.
 * `CapabilityBadge` turns these into colour, icon and tooltip through the tables `channels` and
 * `looks`.
 */
import { Check, MessageCircle, MessageSquare, Phone, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import { type Channel, type ChannelState, computeNumberCapabilities } from './capabilities'
import { type ManagedNumber, useForwardingNumbers, useHasWhatsApp } from './numbersData'

/**
 * These texts are made outside a component, so they are kept as key and English wording, and `t`
 * translates them at render.
 */
const channels = {
  sms: {
    icon: MessageSquare,
    name: text('phone:channels.sms', 'SMS'),
    works: text('phone:channels.smsWorks', 'SMS in & out are working.'),
  },
  whatsapp: {
    icon: MessageCircle,
    name: text('phone:channels.whatsapp', 'WhatsApp'),
    works: text('phone:channels.whatsappWorks', 'WhatsApp inbound + outbound active.'),
  },
  voice: {
    icon: Phone,
    name: text('phone:channels.voice', 'Voice'),
    works: text('phone:channels.voiceWorks', 'Voice calls active.'),
  },
}
const looks: Record<ChannelState, string> = {
  green: 'bg-green-soft text-green-text',
  amber: 'bg-amber-soft text-amber-text',
  grey: 'bg-muted text-muted-foreground',
}

/** What a number can do; whoever points at it reads what is missing. */
export function CapabilityBadges({ number }: { number: ManagedNumber }) {
  const hasForwarding = useForwardingNumbers().has(number.country_code ?? '')
  const around = { hasForwarding, hasWhatsApp: useHasWhatsApp() }
  // Renaming gives the states the same keys as `channels` and `reasons`, so one channel name finds
  // all three.
  const { smsIn: sms, whatsappIn: whatsapp, voice, reasons } = computeNumberCapabilities(number, around)
  const states = { sms, whatsapp, voice }
  return (
    <span className="flex flex-wrap gap-1.5">
      {(['sms', 'whatsapp', 'voice'] as const).map((channel) => (
        <CapabilityBadge key={channel} channel={channel} state={states[channel]} reason={reasons[channel]} />
      ))}
    </span>
  )
}

type Props = { channel: Channel; state: ChannelState; reason?: { key: string; english: string } }

function CapabilityBadge({ channel, state, reason }: Props) {
  const { t } = useTranslation('phone')
  const { icon, name, works } = channels[channel]
  // Green shows a check and amber a triangle, so the state does not rest on colour alone; grey
  // keeps the channel's own icon.
  const Mark = state === 'green' ? Check : state === 'amber' ? TriangleAlert : icon
  // A reason takes the place of the text that the channel works. Voice without a reason reads
  // "Voice calls active."
  const words = reason ?? works
  return (
    <Tooltip text={t(words.key, words.english)}>
      <button
        type="button"
        className={classes('inline-flex h-5 items-center gap-1 rounded-full px-2 text-xs font-medium', looks[state])}
      >
        <Mark size={12} aria-hidden />
        {t(name.key, name.english)}
      </button>
    </Tooltip>
  )
}
