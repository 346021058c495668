import { FileText, Film, Images, LayoutTemplate, Music, Package, type LucideIcon } from 'lucide-react'
import { createElement } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalThing } from '~/packages/core/portals/portal'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { writeMoney } from '~/shared/ui/money'
import { PaletteStripes } from './PaletteStripes'
import type { ThingsProps } from './ThingGallery'
import { ThingName } from './ThingName'

function iconOf({ kind, mime_type }: PortalThing): LucideIcon {
  if (kind === 'product') return Package
  if (kind === 'template') return LayoutTemplate
  if (kind === 'collection' || kind === 'template_collection') return Images
  return mime_type?.startsWith('video/') ? Film : mime_type?.startsWith('audio/') ? Music : FileText
}

/** Things as pictures with their names. A click on one opens it. */
export function ThingGrid({ things, onOpen }: ThingsProps) {
  return (
    <ul
      className={classes(
        'grid grid-cols-2 gap-x-4 gap-y-4 @3xl:grid-cols-3 @3xl:gap-x-5',
        things.length > 3 && '@5xl:grid-cols-4',
      )}
    >
      {things.map((thing) => (
        <li key={thing.id} className="min-w-0">
          <button
            type="button"
            aria-label={thing.name}
            onClick={() => onOpen(thing)}
            className="block aspect-5/4 w-full overflow-hidden rounded-lg bg-muted"
          >
            <ThingPicture thing={thing} />
          </button>
          <ThingName thing={thing} />
          <ThingNote thing={thing} />
        </li>
      ))}
    </ul>
  )
}

/** What a thing shows of itself, as large as its place. */
export function ThingPicture({ thing }: { thing: PortalThing }) {
  if (thing.colors) return <PaletteStripes colors={thing.colors} />
  const isWhole = thing.kind === 'template' || thing.type === 'logo' || thing.type === 'document'
  return thing.picture ? (
    <img
      src={resolveMediaSrc(thing.picture)}
      alt=""
      loading="lazy"
      className={classes('size-full', isWhole ? 'object-contain p-3' : 'object-cover')}
    />
  ) : (
    <span className="flex size-full items-center justify-center text-muted-foreground">
      {createElement(iconOf(thing), { size: 32, 'aria-hidden': true })}
    </span>
  )
}

function ThingNote({ thing: { kind, price, currency, count } }: { thing: PortalThing }) {
  const { t, i18n } = useTranslation('portals')
  const note =
    kind === 'product' && typeof price === 'number'
      ? writeMoney(price, currency ?? '', i18n.language)
      : count === undefined
        ? ''
        : kind === 'template_collection'
          ? t('portal.templateCount', {
              defaultValue_one: '{{count}} template',
              defaultValue_other: '{{count}} templates',
              count,
            })
          : t('portal.fileCount', { defaultValue_one: '{{count}} file', defaultValue_other: '{{count}} files', count })
  return note && <p className="tnum -mt-2 text-sm text-muted-foreground">{note}</p>
}
