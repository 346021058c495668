/*
 * Draws a whole portal from one `PortalPage`: colours, fonts, header, then the blocks zone by
 * zone. The colours are worked out once and set as CSS variables on the root, where the parts
 * inside can read them. Sections leave no trace in the output; their blocks are laid out in order
 * within the zone. With `frame` a caller can wrap each block, and that also changes what happens
 * to empty ones.
 */
import type { CSSProperties, ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalBlock, PortalPage } from '~/packages/core/portals/portal'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import { classes } from '~/shared/ui/classes'
import { drawBlock, hasContent } from './drawBlock'
import { column } from './PortalSectionFrame'
import { PortalFontStyles } from './PortalFontStyles'
import { colorsOfKit, paintPortal, portalFonts } from './portalLook'
import './portal.css'

type Props = {
  page: PortalPage
  /** Puts something around each block, as the builder does. Without it a block that shows nothing is left out. */
  frame?: (block: PortalBlock, drawn: ReactNode, isEmpty: boolean) => ReactNode
}

/** A portal as visitors see it, in the colours and typefaces of the brand. */
export function PortalView({ page, frame }: Props) {
  const { t } = useTranslation('portals')
  const { portal, kit, zones, shown, workspace } = page
  const colors = colorsOfKit(kit)
  const paint = paintPortal(colors, workspace.color)
  // The cast is needed because `CSSProperties` does not know custom properties. `LogoTile`, for
  // one, reads `--portal-button`, so renaming a variable here means following it through the parts
  // and the stylesheet.
  const style = {
    '--portal-ground': paint.ground,
    '--portal-ink': paint.ink,
    '--portal-button': paint.button,
    '--portal-button-text': paint.buttonText,
    '--portal-accent': paint.accent,
  } as CSSProperties
  // Looks for a hero in any zone. Only without one does the name of the portal get a heading of
  // its own below the header.
  const hasTitle = zones.some(({ sections }) =>
    sections.some(({ blocks }) => blocks.some(({ block_type }) => block_type === 'hero')),
  )
  return (
    <div className="portal-public-root bg-card text-foreground" style={style}>
      <PortalFontStyles {...portalFonts(portal.settings, kit)} />
      <header className={classes(column, 'flex h-16 items-center gap-3')}>
        <PortalSign page={page} />
      </header>
      <main>
        {!hasTitle && <h1 className={classes(column, 'portal-title pt-12 font-semibold')}>{portal.name}</h1>}
        {zones.map((zone, index) => {
          const blocks = zone.sections.flatMap((section) => section.blocks)
          const drawn = blocks.flatMap((block) => {
            // `shown` is keyed by block id and may have no entry for a block, so `hasContent` and
            // `drawBlock` both have to take undefined.
            const isEmpty = !hasContent(block, shown[block.id], colors)
            // With a `frame` the empty block goes on, and `isEmpty` tells the frame about it.
            // Otherwise the builder could not offer a block that has nothing to show yet.
            if (isEmpty && !frame) return []
            const inside = drawBlock(block, { shown: shown[block.id], colors, name: portal.name })
            return [<div key={block.id}>{frame ? frame(block, inside, isEmpty) : inside}</div>]
          })
          // A zone without drawn blocks vanishes together with its dividing line. A new brand
          // portal has no sections for members, so visitors see no line there. The line depends on
          // the place in `zones`, not on whether an earlier zone was drawn.
          if (drawn.length === 0) return null
          return (
            <div key={zone.id}>
              {index > 0 && (
                <div className={column}>
                  <hr aria-label={t('portal.forMembers', 'For members and invited people')} />
                </div>
              )}
              {drawn}
            </div>
          )
        })}
      </main>
      <div className="h-20" />
    </div>
  )
}

/** The logo of the portal, else the sign and the name of the workspace. */
function PortalSign({ page: { portal, workspace } }: { page: PortalPage }) {
  const [light, dark] = [resolveMediaSrc(portal.logo_url ?? ''), resolveMediaSrc(portal.logo_url_dark ?? '')]
  // Either logo alone is enough to replace the avatar and the name.
  if (!light && !dark) {
    return (
      <>
        <WorkspaceAvatar workspace={workspace} size={28} />
        <p className="truncate text-base font-semibold">{workspace.name}</p>
      </>
    )
  }
  const logo = 'h-8 w-auto max-w-48 object-contain object-left rtl:object-right'
  // With both logos, the `dark:` classes show one at a time. With only one, it carries no such
  // class and stands in light and dark alike.
  return (
    <>
      <img src={light || dark} alt={workspace.name} className={classes(logo, dark && light && 'dark:hidden')} />
      {dark && light && <img src={dark} alt={workspace.name} className={classes(logo, 'hidden dark:block')} />}
    </>
  )
}
