import type { PortalBlock } from '~/packages/core/portals/portal'
import { jsonText } from '~/packages/db/jsonObject'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { safeLink } from '~/shared/ui/safeLink'
import { column } from './PortalSectionFrame'

type Props = {
  block: PortalBlock
  picture?: string | null
  /** Of the portal, for the band that opens the page. */
  name?: string
}

/** A coloured band with a few large words and one button: the head of the page, or a call to do something. */
export function PortalBand({ block, picture, name }: Props) {
  const { heading, text, buttonLabel, buttonHref } = block.content
  const Heading = name === undefined ? 'h2' : 'h1'
  const href = jsonText(buttonHref)
  // A button within the page leads to one of its sections.
  const target = href.startsWith('#') ? href : safeLink(href)
  return (
    <section id={block.id} className="portal-band overflow-hidden">
      <div className={classes(column, 'grid items-center gap-8 @3xl:grid-cols-2', 'pt-14 pb-24')}>
        <div className={classes('min-w-0', !picture && '@3xl:col-span-2')}>
          <Heading className="portal-title font-semibold wrap-break-word">{jsonText(heading) || name}</Heading>
          {jsonText(text) && (
            <p className="mt-4 max-w-100 text-lg wrap-break-word whitespace-pre-line">{jsonText(text)}</p>
          )}
          {jsonText(buttonLabel) && (
            <a
              href={target || undefined}
              {...(!target?.startsWith('#') && { target: '_blank', rel: 'noopener noreferrer' })}
              className="portal-button mt-6 inline-flex min-h-12 items-center rounded-md px-5 text-lg font-medium"
            >
              {jsonText(buttonLabel)}
            </a>
          )}
        </div>
        {/* Some browsers give a drawing without a size all the width, in which it stands at its side. */}
        {picture && (
          <img
            src={resolveMediaSrc(picture)}
            alt=""
            fetchPriority="high"
            className="max-h-90 max-w-full rounded-lg object-contain object-left rtl:object-right @3xl:-mb-14 @3xl:justify-self-end @3xl:object-right @3xl:rtl:object-left"
          />
        )}
      </div>
    </section>
  )
}
