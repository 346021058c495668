/*
 * Shows the logos of a brand as tiles and its colours as buttons that copy their hex value. Each
 * logo gets a tile that asks whether the picture is pale and picks its ground from the answer. The
 * colours share one piece of state, the value copied last, which decides where the word for
 * "copied" stands. Either list is left out when it is empty.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalThing } from '~/packages/core/portals/portal'
import { readableOn } from '~/packages/core/brand/brandTheme'
import { isPaleSignQuery } from '~/shared/brand/readLogo'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import type { NamedColor } from './portalLook'
import { ThingName } from './ThingName'

/** The logos of a brand on the grounds that they are made for, and its colours, which a click copies. */
export function BrandIdentity({ logos, colors }: { logos: PortalThing[]; colors: NamedColor[] }) {
  const { t } = useTranslation('portals')
  // Holds the hex value and not the place in the list, so two colours with the same value both
  // show as copied. It stays until another value is copied, as no timer clears it.
  const [copied, setCopied] = useState('')
  // When the browser refuses the clipboard, the rejection is swallowed and the label stays as it
  // was, so nothing claims a copy that did not happen.
  const copy = (hex: string) =>
    void navigator.clipboard.writeText(hex).then(
      () => setCopied(hex),
      () => undefined,
    )
  return (
    <div className="grid gap-6">
      {logos.length > 0 && (
        <ul className="-mx-5 flex gap-4 overflow-x-auto px-5 pb-1 @3xl:mx-0 @3xl:grid @3xl:grid-cols-3 @3xl:px-0">
          {logos.map((logo) => (
            <li key={logo.id} className="w-64 shrink-0 @3xl:w-auto">
              <LogoTile logo={logo} />
              <ThingName thing={logo} />
            </li>
          ))}
        </ul>
      )}
      {colors.length > 0 && (
        <ul
          aria-label={t('portal.colors', 'Colors')}
          className="grid grid-cols-2 overflow-hidden rounded-lg @3xl:flex @3xl:*:flex-1"
        >
          {colors.map(({ name, hex }, index) => (
            <li key={`${index} ${hex}`} className="min-w-0">
              <button
                type="button"
                onClick={() => copy(hex)}
                style={{ background: hex, color: readableOn(hex) }}
                className="ring-inset-focus flex h-24 w-full min-w-0 flex-col justify-end p-4 text-start text-sm"
              >
                {/* Without a name of its own a colour is called by its value. */}
                {name && name.toLowerCase() !== hex.toLowerCase() && (
                  <span className="w-full truncate font-medium">{name}</span>
                )}
                <span className="tnum">{copied === hex ? t('portal.copied', 'Copied') : hex.toUpperCase()}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

/**
 * A component of its own because each logo needs its own query, and hooks may not be called inside
 * the loop over the logos.
 */
function LogoTile({ logo }: { logo: PortalThing }) {
  const address = resolveMediaSrc(logo.picture ?? '')
  // Without an address nothing is asked. `isPale` is also undefined while the answer is on its
  // way, and the tile is white until then. A pale logo gets `--portal-button` as its ground, which
  // `PortalView` sets on the root of the page.
  const { data: isPale } = useQuery({ ...isPaleSignQuery(address), enabled: address !== '' })
  return (
    <span
      style={{ background: isPale ? 'var(--portal-button)' : '#ffffff' }}
      className={classes('flex h-40 items-center justify-center rounded-lg border p-8', isPale && 'border-transparent')}
    >
      {address && <img src={address} alt="" loading="lazy" className="max-h-full max-w-full object-contain" />}
    </span>
  )
}
