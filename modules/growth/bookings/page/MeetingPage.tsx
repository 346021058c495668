import { zoneName } from '~/packages/core/calendar/zoneName'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CalendarCheck, Clock, Globe, MapPin, Phone, Tag, Video } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Avatar } from '~/shared/ui/Avatar'
import { dateOf, dayOf } from '~/shared/ui/days'
import { ErrorState } from '~/shared/ui/ErrorState'
import { LazyCalendar } from '~/shared/ui/LazyCalendar'
import { writeMoney } from '~/shared/ui/money'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useToday } from '~/shared/ui/useToday'
import { BookingPageFooter } from './BookingPageFooter'
import { GuestForm } from './GuestForm'
import { firstDayQuery, freeDaysQuery, pageQuery, slotsQuery, type Booked, type BookingPage } from './openedPage'

export function MeetingPage({ access }: { access: LinkAccess }) {
  const { t } = useTranslation('meet')
  const page = useQuery(pageQuery(access))
  if (!page.data) {
    return page.isError ? (
      <ErrorState title={t('failed', 'The page could not be loaded')} onRetry={() => void page.refetch()} />
    ) : (
      <Skeleton rows={8} />
    )
  }
  const { workspace, name } = page.data
  return (
    <CustomerFrame isPublic title={`${name} · ${workspace.name}`} workspace={workspace}>
      <main className="mx-auto w-full max-w-page flex-1 bg-card text-base sm:my-8 sm:flex-none sm:rounded-lg sm:border sm:shadow-xs md:grid md:w-auto md:grid-cols-[280px_minmax(0,640px)]">
        <About page={page.data} />
        <Booking page={page.data} access={access} />
      </main>
      <BookingPageFooter />
    </CustomerFrame>
  )
}

/** Where it takes place, in words. */
function usePlace({ place, address }: BookingPage) {
  const { t } = useTranslation('meet')
  if (place === 'video') return { icon: Video, words: t('byVideo', 'Video meeting') }
  if (place === 'phone') return { icon: Phone, words: t('byPhone', 'By phone: we call you') }
  return place === 'address' && address ? { icon: MapPin, words: address } : undefined
}

function About({ page }: { page: BookingPage }) {
  const { i18n } = useTranslation('meet')
  const place = usePlace(page)
  const { name, description, duration_minutes, price, currency, host, host_picture } = page
  const minutes = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute', unitDisplay: 'long' })
  const facts = [
    { icon: Clock, words: minutes.format(duration_minutes ?? 30) },
    ...(price ? [{ icon: Tag, words: writeMoney(price, currency, i18n.language) }] : []),
    ...(place ? [place] : []),
    { icon: Globe, words: zoneName(browserZone(), i18n.language) },
  ]
  return (
    <section className="border-b px-5 py-6 md:border-e md:border-b-0 md:px-6">
      <p className="flex items-center gap-2 text-sm text-muted-foreground">
        <Avatar name={host} url={host_picture} size={28} />
        {host}
      </p>
      <h1 className="heading mt-3 text-2xl wrap-break-word">{name}</h1>
      <ul className="mt-4 grid gap-2 text-sm text-muted-foreground">
        {facts.map(({ icon: Icon, words }) => (
          <li key={words} className="flex items-center gap-2">
            <Icon size={16} aria-hidden />
            <bdi>{words}</bdi>
          </li>
        ))}
      </ul>
      {description && <p className="mt-4 text-sm whitespace-pre-line">{description}</p>}
    </section>
  )
}

/** A time that a link has named already. */
const linkedStart = () => new URLSearchParams(location.search).get('start')

function Booking({ page, access }: { page: BookingPage; access: LinkAccess }) {
  const { t, i18n } = useTranslation('meet')
  const today = useToday()
  const place = usePlace(page)
  const [linked] = useState(linkedStart)
  const queryClient = useQueryClient()
  const first = useQuery(firstDayQuery(page.id, today))
  const [picked, setPicked] = useState(() =>
    linked && !Number.isNaN(Date.parse(linked)) ? dayOf(new Date(linked)) : undefined,
  )
  const day = picked ?? first.data ?? undefined
  const slots = useQuery({ ...slotsQuery(page.id, day ?? ''), enabled: day !== undefined })
  const [turned, setTurned] = useState<string>()
  const free = useQuery(freeDaysQuery(page.id, (turned ?? day ?? today).slice(0, 7)))
  const [chosen, setChosen] = useState<string | null>(linked)
  const [booked, setBooked] = useState<Booked>()
  const [isTaken, setTaken] = useState(false)
  /** After somebody else was faster: on a day without another time the next one with some is shown. */
  const showLeft = async () => {
    const { data: left } = await slots.refetch()
    if (day === undefined || left?.length !== 0) return
    setPicked((await queryClient.fetchQuery({ ...firstDayQuery(page.id, day), staleTime: 0 })) ?? day)
  }
  const slot = slots.data?.find(({ start }) => Date.parse(start) === Date.parse(chosen ?? ''))
  const whole = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
  const time = new Intl.DateTimeFormat(i18n.language, { timeStyle: 'short' })

  if (booked) {
    return (
      <section className="px-5 py-10 text-center md:px-8">
        <span className="mx-auto grid size-11 place-items-center rounded-lg bg-green-soft text-green-text">
          <CalendarCheck size={20} aria-hidden />
        </span>
        <h2 className="heading mt-4 text-xl">{t('booked', 'Booked')}</h2>
        <output className="mt-2 block">{whole.formatRange(new Date(booked.start), new Date(booked.end))}</output>
        {place && <p className="mt-1 text-sm">{place.words}</p>}
        <p className="mt-2 text-sm text-muted-foreground">
          {t('bookedText', 'You get an email with the time for your calendar.')}
        </p>
        {booked.join && (
          <p className="mt-4">
            <a
              href={booked.join}
              className="inline-flex h-10 items-center rounded-md bg-primary px-4 text-sm font-medium text-primary-foreground"
            >
              {t('join', 'Join')}
            </a>
          </p>
        )}
        <p className="mt-4 flex flex-wrap justify-center gap-x-6 gap-y-3 text-sm font-medium text-primary-text">
          {booked.file && (
            <a
              href={`data:text/calendar;charset=utf-8,${encodeURIComponent(booked.file)}`}
              download={`${page.name}.ics`}
              className="hover:underline"
            >
              {t('calendarFile', 'Add it to your calendar')}
            </a>
          )}
          {booked.page && (
            <a href={booked.page} className="hover:underline">
              {t('callOff', 'See or cancel the booking')}
            </a>
          )}
        </p>
      </section>
    )
  }
  if (slot) {
    return (
      <GuestForm
        access={access}
        country={page.workspace.country}
        slot={slot}
        asksNumber={page.place === 'phone'}
        when={whole.formatRange(new Date(slot.start), new Date(slot.end))}
        onBack={() => setChosen(null)}
        onBooked={setBooked}
        onTaken={() => {
          setTaken(true)
          setChosen(null)
          void free.refetch()
          void showLeft()
        }}
      />
    )
  }
  return (
    <section className="flex-wrap gap-x-8 px-5 py-6 sm:flex md:px-8">
      {isTaken && (
        <p role="alert" className="mb-6 w-full rounded-md bg-red-soft px-4 py-3 text-sm text-red-text">
          {t('taken', 'Somebody has just taken this time. Choose another one.')}
        </p>
      )}
      <div>
        <h2 className="mb-3 font-semibold">{t('chooseDay', 'Choose a day')}</h2>
        <LazyCalendar
          // It opens at the month of the first free day, once that is known.
          key={day?.slice(0, 7)}
          chosen={day ?? null}
          onPick={setPicked}
          min={today}
          openDays={free.data}
          onMonth={setTurned}
        />
      </div>
      <div className="min-w-0 flex-1 max-sm:mt-6" aria-live="polite">
        <h2 className="mb-3 font-semibold">
          {day
            ? dateOf(day).toLocaleDateString(i18n.language, { weekday: 'long', month: 'long', day: 'numeric' })
            : t('chooseTime', 'Choose a time')}
        </h2>
        {first.data === null && !picked ? (
          <p className="text-sm text-muted-foreground">
            {t('noneSoon', 'No time is free in the next four weeks. Look at a later day.')}
          </p>
        ) : slots.isError || first.isError ? (
          <ErrorState
            title={t('noTimes', 'The times could not be loaded')}
            onRetry={() => void (day ? slots.refetch() : first.refetch())}
          />
        ) : !slots.data ? (
          <Skeleton rows={5} />
        ) : slots.data.length === 0 ? (
          <p className="text-sm text-muted-foreground">{t('full', 'No time is free on this day')}</p>
        ) : (
          <ul className="grid grid-cols-3 gap-2 sm:grid-cols-2">
            {slots.data.map(({ start }) => (
              <li key={start}>
                <button
                  type="button"
                  onClick={() => {
                    setTaken(false)
                    setChosen(start)
                  }}
                  className="tnum h-11 w-full rounded-md border border-input bg-card text-sm font-medium hover:border-primary hover:bg-primary-soft hover:text-primary-text"
                >
                  {time.format(new Date(start))}
                </button>
              </li>
            ))}
          </ul>
        )}
      </div>
    </section>
  )
}
