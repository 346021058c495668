/*
 * Draws one tick box for the whole design above a grid of small page buttons, and holds no state
 * of its own. The parent owns the set of ids that stay behind. A click on a page or on the box
 * builds a new set and hands it to `onChange`, and the ticks change when that set comes back as
 * `left`.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PagePicture } from '~/modules/canvas/editor/pages/PagePicture'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { WhenSeen } from '~/shared/ui/WhenSeen'

type Props = {
  pages: DesignPage[]
  /** Those that stay here. */ left: Set<string>
  onChange: (left: Set<string>) => void
}

/** Which pages come along, as small pictures to tick. */
export function ChosenPages({ pages, left, onChange }: Props) {
  const { t } = useTranslation('projects')
  // Counts by subtraction, so `left` must hold only ids found in `pages`. With 5 pages and 2 of
  // them left, 3 are ticked and the box is mixed; with 5 left the count is 0 and the box is off.
  const count = pages.length - left.size
  const toggle = (id: string) => {
    // Copied because the parent keeps the old set as state: changed in place it would still be the
    // same object, and React would skip the render.
    const next = new Set(left)
    // `delete` answers false for an absent id, so one call both tests and removes.
    if (!next.delete(id)) next.add(id)
    onChange(next)
  }
  return (
    <fieldset className="grid min-w-0 gap-2">
      <Checkbox
        label={t('export.pages', '{{count}} of {{total}} pages', { count, total: pages.length })}
        value={count === pages.length ? true : count > 0 && 'mixed'}
        onChange={(isAll) => onChange(new Set(isAll ? [] : pages.map(({ id }) => id)))}
      />
      <div className="-m-1 grid max-h-56 grid-cols-4 gap-2 overflow-y-auto p-1">
        {pages.map((page, index) => {
          const isWanted = !left.has(page.id)
          return (
            <button
              key={page.id}
              type="button"
              aria-pressed={isWanted}
              aria-label={t('export.onePage', 'Page {{number}}', { number: index + 1 })}
              onClick={() => toggle(page.id)}
              className={classes(
                'grid content-between gap-1 rounded-md border p-1 text-xs',
                isWanted ? 'border-primary text-foreground' : 'border-border text-muted-foreground',
              )}
            >
              <WhenSeen className={classes('grid h-14 place-items-center overflow-hidden', !isWanted && 'opacity-40')}>
                {() => (
                  <div style={{ width: `min(100%, ${(56 * page.width) / page.height}px)` }}>
                    <PagePicture page={page} slideIndex={index} slideCount={pages.length} />
                  </div>
                )}
              </WhenSeen>
              <span className="tnum">{index + 1}</span>
            </button>
          )
        })}
      </div>
    </fieldset>
  )
}
