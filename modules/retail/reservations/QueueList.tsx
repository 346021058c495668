import { useMutation, useQuery } from '@tanstack/react-query'
import { BellRing, Check, DoorOpen, UserCheck, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { QueueStatsStrip, type QueueStats } from '~/modules/retail/services/guests/QueueStatsStrip'
import { useSmsGateway } from '~/modules/retail/services/sms/useSmsGateway'
import type { Venue } from '~/modules/retail/services/venue'
import { zoneOf } from '~/modules/retail/services/venueDay'
import { languageOfReader } from '~/packages/core/languages/languageFor'
import { letterIn } from '~/packages/core/languages/letterIn'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { queueDay } from '~/packages/core/ordering/queueDay'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { WayTo } from '~/shared/nav/WayTo'
import { PhoneField } from '~/shared/people/PhoneField'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { TextField } from '~/shared/ui/TextField'
import { useNow } from '~/shared/ui/useNow'

const queueQuery = ({ workspace_id, id }: Venue, today: string) =>
  backendQuery(['epos-queue', workspace_id, id, today], () =>
    backendClient.from('epos_queue_entries').select().eq('venue_id', id).eq('day', today).order('number'),
  )
type Entry = AnswerOf<typeof queueQuery>[number]

function statsOf(entries: Entry[]): QueueStats {
  const count = (status: string) => entries.filter((entry) => entry.status === status).length
  const waits = entries.flatMap(({ created_at, called_at }) =>
    called_at ? [(Date.parse(called_at) - Date.parse(created_at)) / 60_000] : [],
  )
  const sum = waits.reduce((total, minutes) => total + minutes, 0)
  return {
    waiting: count('waiting'),
    called: count('called'),
    ready: count('ready'),
    servedToday: count('served'),
    avgWaitMinutes: waits.length > 0 ? Math.round(sum / waits.length) : 0,
  }
}

/** Who waits at the door today, to be called by text and seated. */
export function QueueList({ venue, maySell }: { venue: Venue; maySell: boolean }) {
  const { t } = useTranslation('reservations')
  const query = useQuery(queueQuery(venue, queueDay(useNow(), zoneOf(venue))))
  return (
    <QueryView query={query} errorTitle={t('queue.failed', 'The queue could not be loaded')}>
      {(entries) => {
        const here = entries.filter(({ status }) => ['waiting', 'called', 'ready'].includes(status))
        return (
          <div className="grid grid-cols-1 gap-4 pt-4">
            <QueueStatsStrip stats={statsOf(entries)} />
            {maySell && <AddToQueue venue={venue} />}
            {here.length === 0 ? (
              <EmptyState
                icon={UsersRound}
                title={t('queue.none', 'Nobody is waiting')}
                text={t('queue.noneText', 'Guests join with the code at the door')}
                actions={<WayTo href="/retail/ordering?tab=codes">{t('queue.toCode', 'Print the code')}</WayTo>}
              />
            ) : (
              <ul className="divide-y rounded-lg border bg-card">
                {here.map((entry) => (
                  <QueueRow key={entry.id} venue={venue} entry={entry} maySell={maySell} />
                ))}
              </ul>
            )}
          </div>
        )
      }}
    </QueryView>
  )
}

function QueueRow({ venue, entry, maySell }: { venue: Venue; entry: Entry; maySell: boolean }) {
  const { t } = useTranslation('reservations')
  const refresh = useTableRefresh()
  const sms = useSmsGateway()
  const { id, number, guest_name, party_size, phone, status, language } = entry
  const move = useMutation({
    mutationFn: async (next: string) => {
      await changeRow('epos_queue_entries', id, { status: next })
      await refresh('epos_queue_entries')
    },
    meta: { failureTitle: t('queue.notMoved', 'The queue could not be changed') },
  })
  /** Whoever goes from the list comes back to their place, if that was a slip of the finger. */
  const takeOut = async (next: 'served' | 'left', title: string, text?: string) => {
    await move.mutateAsync(next)
    showToast({ title, text, action: { label: t('common:undo', 'Undo'), onClick: () => move.mutate(status) } })
  }
  const call = async () => {
    await move.mutateAsync('called')
    if (!phone) return
    const spoken = languageOfReader(language)
    await textsHere(spoken, 'letters')
    const say = letterIn(spoken).t
    const words = say('letters:queue.text', 'Your table is free. Come to the door and say number {{number}}.', {
      number,
    })
    const sent = (await sms.send(phone, words, venue.name)) as { status?: string } | null
    if (sent?.status !== 'sent') {
      const text = t('queue.callOut', 'Call out number {{number}} as well', { number })
      showToast({ kind: 'info', title: t('queue.noText', 'No SMS was sent'), text })
    }
  }
  const states = {
    waiting: [t('queue.waiting', 'Waiting'), 'amber'],
    called: [t('queue.called', 'Called'), 'blue'],
    ready: [t('queue.ready', 'Ready'), 'green'],
  } as const
  const [words, tone] = states[status as keyof typeof states] ?? states.waiting
  const hasLeft = t('queue.left', '{{name}} has left', { name: guest_name })
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-2.5 text-sm">
      <span className="heading tnum w-10 text-xl">{number}</span>
      <div className="min-w-32 flex-1">
        <p className="font-medium wrap-anywhere">{guest_name}</p>
        <p className="text-muted-foreground">
          {[t('guests', '{{count}} guests', { count: party_size, defaultValue_one: '{{count}} guest' }), phone]
            .filter(Boolean)
            .join(' · ')}
        </p>
      </div>
      <StatusBadge status={status} label={words} variant={tone} />
      {maySell && (
        <span className="flex flex-wrap items-center gap-1">
          {status !== 'ready' && (
            <Button size="sm" icon={BellRing} loading={move.isPending} onClick={() => call().catch(() => undefined)}>
              {status === 'called' ? t('queue.callAgain', 'Call again') : t('queue.call', 'Call')}
            </Button>
          )}
          {status === 'called' && (
            <Button size="sm" icon={UserCheck} loading={move.isPending} onClick={() => move.mutate('ready')}>
              {t('queue.isHere', 'Is here')}
            </Button>
          )}
          {status !== 'waiting' && (
            <Button
              size="sm"
              icon={Check}
              loading={move.isPending}
              onClick={() => takeOut('served', t('queue.seat', 'Seated'), guest_name).catch(() => undefined)}
            >
              {t('queue.seat', 'Seated')}
            </Button>
          )}
          <IconButton
            icon={DoorOpen}
            size="sm"
            label={hasLeft}
            loading={move.isPending}
            onClick={() => void takeOut('left', hasLeft).catch(() => undefined)}
          />
        </span>
      )}
    </li>
  )
}

const usualParty = 2

/** For guests who don’t scan the code. With a number they are called by SMS, too. */
function AddToQueue({ venue }: { venue: Venue }) {
  const { t } = useTranslation('reservations')
  const refresh = useTableRefresh()
  const [id, setId] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const [phone, setPhone] = useState('')
  const [party, setParty] = useState<number | null>(usualParty)
  const add = useMutation({
    mutationFn: async () => {
      const guest = { p_name: name.trim(), p_party_size: party ?? 1, p_phone: phone.trim() || undefined }
      await backendClient.rpc('add_to_queue', { p_id: id, p_venue_id: venue.id, ...guest }).throwOnError()
      await refresh('epos_queue_entries')
    },
    onSuccess: () => {
      setId(crypto.randomUUID())
      setName('')
      setPhone('')
      setParty(usualParty)
    },
    meta: { failureTitle: t('queue.notMoved', 'The queue could not be changed') },
  })
  return (
    <form
      noValidate
      className="flex flex-wrap items-end gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        if (name.trim()) add.mutate()
      }}
    >
      <div className="min-w-40 flex-1">
        <TextField label={t('guest', 'Guest')} value={name} onChange={setName} />
      </div>
      <div className="min-w-40 flex-1">
        <PhoneField label={t('phone', 'Phone')} value={phone} onChange={setPhone} />
      </div>
      <div className="w-24">
        <NumberField label={t('party', 'How many')} min={1} max={500} decimals={0} value={party} onChange={setParty} />
      </div>
      <Button type="submit" disabled={!name.trim()} loading={add.isPending}>
        {t('queue.add', 'Add to the queue')}
      </Button>
    </form>
  )
}
