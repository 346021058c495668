import type { ReactNode } from 'react'
import type { PortalBlock } from '~/packages/core/portals/portal'
import { jsonText } from '~/packages/db/jsonObject'

/** The width in which everything stands, with its edges. */
export const column = 'mx-auto w-full max-w-360 px-5 @3xl:px-6 @7xl:px-24'

/** A part of the page below its heading, if it has one. */
export function PortalSectionFrame({ block, children }: { block: PortalBlock; children?: ReactNode }) {
  const [heading, text] = [jsonText(block.content.heading), jsonText(block.content.text)]
  return (
    <section id={block.id} className={`${column} scroll-mt-6 py-10`}>
      {heading && <h2 className="text-2xl font-semibold wrap-break-word">{heading}</h2>}
      {text && (
        <p className="mt-3 max-w-read text-lg wrap-break-word whitespace-pre-line text-muted-foreground">{text}</p>
      )}
      {children && <div className={heading || text ? 'mt-6' : ''}>{children}</div>}
    </section>
  )
}
