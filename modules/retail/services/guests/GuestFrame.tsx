import type { ReactNode } from 'react'
import type { GuestVenue } from '~/packages/core/ordering/guestVenue'
import { brandRules } from '~/shared/brand/brandRules'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { workspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { headingFont } from './storeLooks'

export type VenueLook = Pick<GuestVenue, 'name' | 'settings' | 'workspace'>

type Props = {
  venue: VenueLook
  title?: string
  /** The venue at the top, unless the page begins with its picture. */
  hasHeader?: boolean
  /** At the end of the header. */
  mark?: ReactNode
  /** Beside the page where there is room. */
  beside?: ReactNode
  /** As wide as its window, which is a frame in another website. */
  isWide?: boolean
  children: ReactNode
}

/** A page for the guests of a venue, in its own colours. */
export function GuestFrame({ venue, title, hasHeader = true, mark, beside, isWide, children }: Props) {
  const { name, settings } = venue
  const font = headingFont(settings.font_family)
  return (
    <div className="min-h-dvh bg-background text-base lg:flex lg:justify-center">
      <title>{title ? `${title} · ${name}` : name}</title>
      {settings.primary_color && <style>{brandRules(settings.primary_color)}</style>}
      {font && <style>{`html:root{--font-heading:${font}}`}</style>}
      <div
        className={classes(
          'mx-auto flex min-h-dvh w-full flex-col bg-card lg:mx-0',
          isWide ? 'min-w-0 flex-1' : 'max-w-read sm:border-x',
        )}
      >
        {hasHeader && (
          <header className="flex h-14 shrink-0 items-center gap-2.5 border-b px-5">
            <VenueSign venue={venue} />
            <p className="min-w-0 flex-1 truncate font-semibold">{name}</p>
            {mark}
          </header>
        )}
        {children}
      </div>
      {beside && (
        <aside className={classes('sticky top-0 hidden w-80 shrink-0 self-start p-6 lg:block', !isWide && 'pe-0')}>
          {beside}
        </aside>
      )}
    </div>
  )
}

/** The logo of the venue, else the sign of the company. */
export function VenueSign({ venue, size = 28 }: { venue: VenueLook; size?: 28 | 36 }) {
  const { sign, logo } = workspaceSigns(venue.workspace)
  const url = venue.settings.logo_url || sign || logo
  return <Avatar name={venue.name} url={url} isWhole={!sign} size={size} shape="square" />
}
