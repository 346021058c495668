import { SendHorizontal, Sparkles } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { useBookingAgent } from './useBookingAgent'

/** The chat in which staff book and cancel tables, beside the day. */
export function BookingAgentPage({ venue }: { venue: Venue }) {
  const { t } = useTranslation('reservations')
  const agent = useBookingAgent(venue)
  const [typed, setTyped] = useState('')
  const end = useRef<HTMLDivElement>(null)
  useEffect(() => {
    end.current?.scrollIntoView({ block: 'nearest' })
  }, [agent.messages, agent.tables])
  const submit = () => {
    if (!typed.trim() || agent.isBusy) return
    void agent.send(typed.trim())
    setTyped('')
  }
  return (
    <section
      aria-label={t('common:i18n.aiBookingAgent', 'AI Booking Agent')}
      className="flex h-[min(640px,70dvh)] flex-col rounded-lg border bg-card"
    >
      <header className="flex items-center gap-3 border-b px-4 py-3">
        <Sparkles size={18} className="shrink-0 text-purple-text" aria-hidden />
        <div className="min-w-0">
          <h2 className="font-semibold">{t('common:i18n.aiBookingAgent', 'AI Booking Agent')}</h2>
          <p className="truncate text-xs text-muted-foreground">
            {t('common:i18n.aiBookingAgentSubtitle', 'Book reservations by chat · {{venue}}', { venue: venue.name })}
          </p>
        </div>
      </header>
      <div
        role="log"
        // A list that scrolls is reached by the keyboard.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        aria-label={t('aiAgent.conversation', 'Conversation')}
        className="flex-1 overflow-y-auto p-4 text-sm"
      >
        <p className="text-muted-foreground">
          {t(
            'aiAgent.help',
            'Type what the guest asks for, such as “four tomorrow at eight, Nordhem Living”, or “cancel Nordhem”.',
          )}
        </p>
        {agent.messages.map(({ role, text, confirmed, cancelOptions }, place) => (
          <div
            key={place}
            className={classes('mt-3 flex flex-col gap-2', role === 'user' ? 'items-end' : 'items-start')}
          >
            <p
              className={classes(
                'max-w-[85%] rounded-lg px-3 py-2 wrap-anywhere',
                role === 'user'
                  ? 'bg-primary text-primary-foreground'
                  : confirmed
                    ? 'bg-green-soft text-green-text'
                    : 'bg-muted',
              )}
            >
              {text}
            </p>
            {cancelOptions?.map(({ id, label }) => (
              <Button key={id} size="sm" loading={agent.isBusy} onClick={() => agent.cancelReservation(id, label)}>
                {label}
              </Button>
            ))}
          </div>
        ))}
        {agent.tables.length > 0 && (
          <div className="mt-3 grid gap-3">
            <div className="grid grid-cols-2 gap-2">
              <TextField label={t('guest', 'Guest')} required value={agent.name} onChange={agent.setName} />
              <PhoneField label={t('phoneNumber', 'Phone')} value={agent.phone} onChange={agent.setPhone} />
            </div>
            <ul className="flex flex-wrap gap-2">
              {agent.tables.map(({ id, name, capacity, area }) => (
                <li key={id}>
                  <Button
                    size="sm"
                    disabled={!agent.name.trim()}
                    loading={agent.isBusy}
                    onClick={() => agent.bookReservation(id)}
                  >
                    {[name, area?.name, t('seats', '{{count}} seats', { count: capacity })].filter(Boolean).join(' · ')}
                  </Button>
                </li>
              ))}
            </ul>
          </div>
        )}
        <div ref={end} />
      </div>
      <form
        className="flex items-end gap-2 border-t p-3"
        onSubmit={(event) => {
          event.preventDefault()
          submit()
        }}
      >
        <div className="grid flex-1">
          <TextField
            hideLabel
            label={t('aiAgent.message', 'What does the guest want?')}
            placeholder={t('aiAgent.message', 'What does the guest want?')}
            value={typed}
            onChange={setTyped}
          />
        </div>
        <IconButton
          type="submit"
          variant="primary"
          icon={SendHorizontal}
          label={t('aiAgent.send', 'Send')}
          loading={agent.isBusy}
        />
      </form>
    </section>
  )
}
