import { timeThere } from '~/packages/core/calendar/timeThere'
import { zoneName } from '~/packages/core/calendar/zoneName'
import { useQuery } from '@tanstack/react-query'
import { CalendarCheck, Clock, Globe, MapPin, Phone, Tag, Video } from 'lucide-react'
import { useState } from 'react'
import type { Slot } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { FreeTimes } from '~/modules/calendar/services/freeTimes/FreeTimes'
import { useFreeTimes } from '~/modules/calendar/services/freeTimes/useFreeTimes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Avatar } from '~/shared/ui/Avatar'
import { ErrorState } from '~/shared/ui/ErrorState'
import { writeMoney } from '~/shared/ui/money'
import { Skeleton } from '~/shared/ui/Skeleton'
import { BookingPageFooter } from './BookingPageFooter'
import { GuestForm } from './GuestForm'
import { pageQuery, type Booked, type BookingPage } from './openedPage'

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
/** Phones load the page anew when somebody comes back to it: the address knows the time that they have chosen. */
function linkStart(start: string | null): void {
  const address = new URL(location.href)
  if (start) address.searchParams.set('start', start)
  else address.searchParams.delete('start')
  history.replaceState(history.state, '', address)
}

function Booking({ page, access }: { page: BookingPage; access: LinkAccess }) {
  const { t, i18n } = useTranslation('meet')
  const place = usePlace(page)
  const [linked] = useState(linkedStart)
  const times = useFreeTimes(page.id, { wanted: linked })
  const [chosen, setChosen] = useState<string | null>(linked)
  const choose = (start: string | null) => {
    linkStart(start)
    setChosen(start)
  }
  const [booked, setBooked] = useState<Booked>()
  const [isTaken, setTaken] = useState(false)
  const slot = times.slots.data?.find(({ start }) => Date.parse(start) === Date.parse(chosen ?? ''))
  const whole = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
  const there = ({ start, end }: Slot) => timeThere(start, end, page.timezone, { locale: i18n.language })

  if (booked) {
    return (
      <section className="px-5 py-10 text-center md:px-8">
        <span className="mx-auto grid size-11 place-items-center rounded-lg bg-green-soft text-green-text">
          <CalendarCheck size={20} aria-hidden />
        </span>
        <h2 className="heading mt-4 text-xl">{t('booked', 'Booked')}</h2>
        <output className="mt-2 block">{whole.formatRange(new Date(booked.start), new Date(booked.end))}</output>
        {place && <p className="mt-1 text-sm">{place.words}</p>}
        <p className="text-sm text-muted-foreground empty:hidden">{there(booked)}</p>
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
        there={there(slot)}
        onBack={() => choose(null)}
        onBooked={(done) => {
          linkStart(null)
          setBooked(done)
        }}
        onTaken={() => {
          setTaken(true)
          choose(null)
          void times.showLeft()
        }}
      />
    )
  }
  return (
    <section className="px-5 py-6 md:px-8">
      {isTaken && (
        <p role="alert" className="mb-6 rounded-md bg-red-soft px-4 py-3 text-sm text-red-text">
          {t('taken', 'Somebody has just taken this time. Choose another one.')}
        </p>
      )}
      <FreeTimes
        times={times}
        onChoose={({ start }) => {
          setTaken(false)
          choose(start)
        }}
      />
    </section>
  )
}
