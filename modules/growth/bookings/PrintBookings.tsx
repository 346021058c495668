import { useQueryClient } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fetchProfiles } from '~/packages/core/people/profilesData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { printPage } from '~/shared/files/printPage'
import { IconButton } from '~/shared/ui/IconButton'
import { guestOf, upcomingQuery, useUpcomingBookings } from './bookingsData'

const rules = `@page { margin: 12mm } body { margin: 0; font: 10pt system-ui, sans-serif } h1 { font-size: 14pt }
  table { width: 100%; border-collapse: collapse } tr { break-inside: avoid }
  th, td { padding: 2mm; border-bottom: 1px solid; text-align: start; vertical-align: top }`

/** The list of who comes when and to whom, on paper. */
export function PrintBookings() {
  const { t, i18n } = useTranslation('bookings')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { data: shown = [] } = useUpcomingBookings()
  if (shown.length === 0 || isNativeShell()) return null
  const time = new Intl.DateTimeFormat(i18n.language, {
    weekday: 'short',
    day: 'numeric',
    month: 'long',
    hour: 'numeric',
    minute: '2-digit',
  })
  async function print() {
    const bookings = await queryClient.fetchQuery(upcomingQuery(workspaceId, 500))
    const hostIds = new Set(bookings.flatMap(({ assigned_to }) => assigned_to ?? []))
    const hosts = await fetchProfiles(queryClient, [...hostIds])
    const rows = bookings
      .filter(({ status }) => status !== 'cancelled')
      .map((booking) => [
        time.formatRange(new Date(booking.start_time), new Date(booking.end_time)),
        guestOf(booking),
        booking.booking_type?.name ?? t('meeting', 'Meeting'),
        hosts.get(booking.assigned_to ?? '')?.display_name ?? '',
        booking.notes ?? '',
      ])
    const heads = [
      t('when', 'When'),
      t('guest', 'Guest'),
      t('types.name', 'What is booked'),
      t('with', 'With'),
      t('notes', 'What is it about?'),
    ]
    await printPage(t('title', 'Bookings'), rules, async (paper) => {
      const { lang, dir } = document.documentElement
      Object.assign(paper.documentElement, { lang, dir })
      const element = (name: string, ...inside: (string | Node)[]) => {
        const made = paper.createElement(name)
        made.append(...inside)
        return made
      }
      const line = (cell: string, words: string[]) => element('tr', ...words.map((word) => element(cell, word)))
      const table = element('table', element('thead', line('th', heads)), ...rows.map((row) => line('td', row)))
      return [element('h1', t('title', 'Bookings')), table]
    })
  }
  return <IconButton icon={Printer} label={t('print', 'Print')} onClick={print} />
}
