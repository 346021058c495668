import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { CountField } from '~/modules/retail/services/guests/CountField'
import { GuestDoor } from '~/modules/retail/services/guests/GuestDoor'
import { GuestFrame, type VenueLook } from '~/modules/retail/services/guests/GuestFrame'
import { QueueStatsStrip, type QueueStats } from '~/modules/retail/services/guests/QueueStatsStrip'
import { WideAct } from '~/modules/retail/services/guests/WideAct'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { PhoneInput } from '~/shared/ui/PhoneInput'
import { TextField } from '~/shared/ui/TextField'
import { usePersistedState } from '~/shared/ui/usePersistedState'

type Place = { number: number; status: string; before: number }
type Queue = {
  venue: VenueLook
  stats: QueueStats
  place: Place | null
  key: string | null
  /** Whether guests are called by text, too. */
  texts: boolean
}

const ask = (body: object) => callAsVisitor<Queue>('/functions/v1/join-queue', body)

const queueQuery = (slug: string, key: string | null) =>
  queryOptions({
    queryKey: ['guest-queue', slug, key],
    queryFn: () => ask({ slug, action: 'see', key }),
    refetchInterval: 10_000,
    placeholderData: (before) => before,
    retry: (count, error) => count < 2 && !('status' in error && error.status === 404),
  })

/** The queue at the door: how long it is, and where this guest stands. */
export function GuestQueuePage({ token: slug }: { token: string }) {
  const { t } = useTranslation('guests')
  const queryClient = useQueryClient()
  const [key, keep, forget] = usePersistedState<string | null>(`zorvex:guest-queue:${slug}`, null)
  const query = useQuery(queueQuery(slug, key))
  const take = (queue: Queue) => {
    queryClient.setQueryData(queueQuery(slug, queue.key).queryKey, queue)
    if (queue.key) keep(queue.key)
  }
  const leave = useMutation({
    mutationFn: () => ask({ slug, action: 'leave', key }),
    onSuccess: forget,
    meta: { failureTitle: t('queue.notLeft', 'You could not leave the queue') },
  })
  return (
    <GuestDoor query={query}>
      {({ venue, stats, place, texts }) => {
        const isIn = key !== null && place !== null && ['waiting', 'called', 'ready'].includes(place.status)
        return (
          <GuestFrame venue={venue} title={t('queue.title', 'Queue')}>
            <main className="flex flex-1 flex-col gap-8 px-5 py-6">
              {isIn ? (
                <OwnPlace place={place} texts={texts} />
              ) : (
                <JoinForm {...{ slug, venue, texts }} onJoined={take} />
              )}
              <QueueStatsStrip stats={stats} />
              {isIn && (
                <div className="mt-auto">
                  <WideAct isQuiet loading={leave.isPending} onClick={() => leave.mutate()}>
                    {t('queue.leave', 'Leave the queue')}
                  </WideAct>
                </div>
              )}
            </main>
          </GuestFrame>
        )
      }}
    </GuestDoor>
  )
}

function OwnPlace({ place: { number, status, before }, texts }: { place: Place; texts: boolean }) {
  const { t } = useTranslation('guests')
  const title =
    status === 'waiting'
      ? before === 0
        ? t('queue.next', 'You are next')
        : t('queue.before', '{{count}} before you', { count: before })
      : t('queue.yours', 'Your table is free')
  return (
    <div aria-live="polite" className="pt-4">
      <p className="tnum text-muted-foreground">{t('queue.number', 'Your number is {{number}}', { number })}</p>
      <h1 className="heading mt-1 text-3xl">{title}</h1>
      <p className="mt-1 text-lg text-muted-foreground">
        {status === 'waiting'
          ? texts
            ? t('queue.waitText', 'Stay nearby. This page and an SMS tell you when your table is free.')
            : t('queue.wait', 'Stay nearby. This page tells you when your table is free.')
          : t('queue.come', 'Come to the door and say your number.')}
      </p>
    </div>
  )
}

type JoinProps = Pick<Queue, 'venue' | 'texts'> & { slug: string; onJoined: (queue: Queue) => void }

function JoinForm({ slug, venue, texts, onJoined }: JoinProps) {
  const { t } = useTranslation('guests')
  const [id] = useState(() => crypto.randomUUID())
  const { values, field, change, check } = useForm({ name: '', phone: '', party: 2 }, ({ name, phone }) => ({
    name: !name.trim() && t('checkout.nameless', 'Name is required'),
    phone: !phone.trim() && t('checkout.phoneless', 'Phone number is required'),
  }))
  const join = useMutation({
    mutationFn: () => ask({ slug, action: 'join', id, ...values }),
    onSuccess: onJoined,
    meta: { tellsFailure: true },
  })
  return (
    <form
      noValidate
      className="grid gap-5"
      onSubmit={(event) => {
        event.preventDefault()
        if (check()) join.mutate()
      }}
    >
      <h1 className="heading text-2xl">{t('queue.join', 'Join the queue')}</h1>
      <CountField
        label={t('party', 'How many are you?')}
        value={values.party}
        most={40}
        onChange={(party) => change({ party })}
      />
      <TextField {...field('name')} required size="lg" label={t('name', 'Name')} autoComplete="name" />
      <PhoneInput
        {...field('phone')}
        countryCode={venue.workspace.country}
        required
        size="lg"
        label={t('phone', 'Phone')}
        help={texts ? t('queue.phoneHelp', 'We send you an SMS when your table is free.') : undefined}
        autoComplete="tel"
      />
      {join.isError && (
        <p role="alert" className="rounded-md bg-red-soft px-4 py-3 text-red-text">
          {t('queue.failed', 'That did not get through. Try again in a moment.')}
        </p>
      )}
      <WideAct type="submit" loading={join.isPending}>
        {t('queue.join', 'Join the queue')}
      </WideAct>
    </form>
  )
}
