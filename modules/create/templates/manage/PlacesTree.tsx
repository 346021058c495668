import { useQuery } from '@tanstack/react-query'
import { Folder, FolderInput, FolderPlus, Inbox, LayoutGrid, Lock, Pencil, Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'
import { placesTo } from '~/shared/drawing/templates/templateTaxonomy'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tree, type TreeDragging } from '~/shared/ui/Tree'
import type { TreeItem } from '~/shared/ui/treeRows'
import { draggedHere, startDrag } from './draggedTemplates'
import { templateCountsQuery } from './manageData'
import type { PlaceQuestion } from './PlaceQuestions'
import { type ManagedPlaces, unsorted } from './useManagedPlaces'
import type { TemplateMoves } from './useTemplateMoves'

/** A tree of so many rows fits on a page. */
const short = 30

const itemsOf = (tree: TemplateCategory[], parentId: string | null = null): TreeItem[] =>
  tree.flatMap(({ id, name, isCollection, below }) => [
    { id, parentId, label: name, icon: isCollection ? LayoutGrid : Folder },
    ...itemsOf(below, id),
  ])

/** Where a thing may be dropped: templates in collections, and places anywhere but in themselves. */
function useDragging({ tree }: ManagedPlaces, { move, arrange }: TemplateMoves): TreeDragging {
  const wayTo = (id: string) => placesTo(tree, (place) => place.id === id)
  return {
    onStart: (id, transfer) => id !== unsorted && startDrag(transfer, { place: id }),
    accepts: (id, spot, transfer) => {
      const dragged = draggedHere(transfer)
      const way = wayTo(id)
      const target = way.at(-1)
      if (!dragged || !target) return false
      if (dragged.templates) return spot === 'into' && target.isCollection === true
      const moved = wayTo(dragged.place).at(-1)
      if (way.some((place) => place.id === dragged.place)) return false
      return spot === 'into' ? !target.isCollection : target.isCollection === moved?.isCollection
    },
    onDrop: (id, spot, transfer) => {
      const dragged = draggedHere(transfer)
      const way = wayTo(id)
      const target = way.at(-1)
      if (!dragged || !target) return
      if (dragged.templates) move.mutate({ ids: dragged.templates, target })
      else if (spot === 'into') arrange.mutate({ id: dragged.place, categoryId: id })
      else arrange.mutate({ id: dragged.place, categoryId: way.at(-2)?.id ?? null, before: id })
    },
  }
}

type Props = { places: ManagedPlaces; moves: TemplateMoves; onAsk: (question: PlaceQuestion) => void }

/** Categories with their collections. What is pulled onto one of them goes there. */
export function PlacesTree({ places, moves, onAsk }: Props) {
  const { t } = useTranslation('templates')
  const { tree, place, isUnsorted, workspaceId, collections } = places
  const { data: counts = {} } = useQuery(templateCountsQuery(workspaceId))
  const dragging = useDragging(places, moves)
  const byId = new Map(
    tree.flatMap(function all(one): [string, TemplateCategory][] {
      return [[one.id, one], ...one.below.flatMap(all)]
    }),
  )
  const names = new Set([...byId.values()].filter(({ isCollection }) => isCollection).map(({ slug }) => slug))
  const left = Object.entries(counts).reduce((sum, [name, count]) => (names.has(name) ? sum : sum + count), 0)
  const isRestricted = (id: string) => !!collections.data?.find((one) => one.id === id)?.audience.length

  const menuOf = ({ id, name, isCollection }: TemplateCategory) => (
    <MoreMenu
      size="sm"
      name={name}
      entries={[
        !isCollection && {
          label: t('newCollection', 'New collection'),
          icon: Plus,
          onSelect: () => onAsk({ ask: 'collection', categoryId: id }),
        },
        !isCollection && {
          label: t('newCategory', 'New category'),
          icon: FolderPlus,
          onSelect: () => onAsk({ ask: 'category', parentId: id }),
        },
        'line',
        {
          label: isCollection ? t('settings', 'Settings') : t('rename', 'Rename'),
          icon: Pencil,
          onSelect: () => onAsk(isCollection ? { ask: 'collection', id } : { ask: 'category', id }),
        },
        { label: t('moveTo', 'Move to…'), icon: FolderInput, onSelect: () => onAsk({ ask: 'place', id }) },
        'line',
        {
          label: t('common:delete', 'Delete'),
          icon: Trash2,
          danger: true,
          onSelect: () => onAsk({ ask: 'delete', id, name, isCollection: isCollection === true }),
        },
      ]}
    />
  )
  return (
    <Tree
      label={t('collections', 'Collections')}
      items={[
        ...itemsOf(tree),
        ...(left > 0 ? [{ id: unsorted, parentId: null, label: t('unsorted', 'In no collection'), icon: Inbox }] : []),
      ]}
      selected={isUnsorted ? unsorted : place?.id}
      onSelect={places.open}
      dragging={dragging}
      startsOpen={byId.size <= short}
      rowEnd={(id) => {
        const one = byId.get(id)
        const count = id === unsorted ? left : one?.isCollection ? (counts[one.slug] ?? 0) : undefined
        return (
          <>
            {isRestricted(id) && (
              <Lock
                size={12}
                className="shrink-0 text-subtle-foreground"
                aria-label={t('restricted', 'Only for groups')}
              />
            )}
            <span className="tnum text-xs text-subtle-foreground">{count}</span>
            {!one && <span className="w-5.5 shrink-0" />}
            {one && (
              <span className="-me-1.5 opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:opacity-100">
                {menuOf(one)}
              </span>
            )}
          </>
        )
      }}
    />
  )
}
