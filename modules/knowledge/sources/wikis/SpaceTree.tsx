/*
 * Draws the part of a page tree that is in view as one flat list, where `rowsOf` leaves out what
 * lies below a folded page and the indent shows the depth. It holds no state: ticks and folds are
 * reported by id, and the caller hands in the changed tree or set. Ticking a page does not tick
 * those below it.
 */
import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { Progress } from '~/shared/ui/Progress'
import { rowsOf, type SpaceNode } from './spaceTree'
import { treeIndent } from '~/shared/ui/treeIndent'

type Props = {
  nodes: SpaceNode[]
  /**
   * Looked up by id for each row, so ticks survive when a branch is folded and its rows disappear.
   */
  chosen: ReadonlySet<string>
  onChoose: (id: string) => void
  onToggle: (id: string) => void
}

/** Pages below each other, to be ticked. */
export function SpaceTree({ nodes, chosen, onChoose, onToggle }: Props) {
  const { t } = useTranslation('kb')
  return (
    <ul className="h-72 overflow-y-auto rounded-md border py-1" aria-label={t('wiki.pages', 'Pages')}>
      {rowsOf(nodes).map(({ node, depth }) => {
        const { id, title, isExpanded, isLoading, children } = node
        // `nodeOf` turns a missing title into an empty one, hence `||` here: `??` would let the
        // empty name through.
        const name = title || t('wiki.untitled', 'Untitled')
        // Undefined children have not been asked for yet, so the page keeps its arrow. Only an
        // empty answer makes it a leaf, and the arrow then gives way to a gap of the same width
        // that keeps the names in line.
        const isLeaf = children?.length === 0
        return (
          <li
            key={id}
            style={{ paddingInlineStart: 4 + treeIndent(depth, 18) }}
            className="flex min-h-8 items-center gap-1 pe-3 text-sm pointer-coarse:min-h-11"
          >
            {isLeaf ? (
              <span className="w-6 shrink-0" />
            ) : (
              <button
                type="button"
                aria-expanded={isExpanded}
                aria-label={t('sources.below', 'Pages below {{name}}', { name })}
                onClick={() => onToggle(id)}
                className="touch-target relative flex size-6 shrink-0 items-center justify-center rounded-sm text-subtle-foreground hover:bg-hover"
              >
                {isLoading ? (
                  <Progress variant="ring" size={14} label={t('common:loading', 'Loading')} />
                ) : (
                  <ChevronRight size={14} className={classes(isExpanded && 'fold-open')} aria-hidden />
                )}
              </button>
            )}
            <span className="min-w-0 flex-1 truncate">
              <Checkbox label={name} value={chosen.has(id)} onChange={() => onChoose(id)} />
            </span>
          </li>
        )
      })}
    </ul>
  )
}
