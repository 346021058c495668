/*
 * Small building blocks for the placeholder panel: a section header, the button that starts
 * variations, an empty state and a folding group of one kind. They hold no state and fetch
 * nothing; the caller passes in what is shown and what a click does.
 */
import { ChevronRight, type LucideIcon, Table2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { kindLooks } from '~/shared/merging/kindLooks'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

type HeaderProps = { label: string; count?: number; hint?: string; action?: ReactNode }

/**
 * A count of 0 is shown, since only undefined leaves it out, while an empty hint draws nothing.
 * The action is pushed to the far end of the line.
 */
export function PlaceholderSectionHeader({ label, count, hint, action }: HeaderProps) {
  return (
    <div className="flex min-h-8 items-center gap-1.5 text-xs">
      <h3 className="truncate font-medium text-muted-foreground">{label}</h3>
      {count !== undefined && <span className="tnum text-subtle-foreground">{count}</span>}
      {hint && <span className="truncate text-subtle-foreground">· {hint}</span>}
      {action && <span className="ms-auto shrink-0">{action}</span>}
    </div>
  )
}

type GenerateProps = { onClick: () => void; label?: string; disabled?: boolean }

/**
 * The translated text stands in only when no label is given; an empty label would stay empty.
 */
export function GenerateVariationsButton({ onClick, label, disabled }: GenerateProps) {
  const { t } = useTranslation('editor')
  return (
    <span className="grid">
      <Button icon={Table2} disabled={disabled} onClick={onClick}>
        {label ?? t('smartPlaceholders.generateVariations', 'Generate variations')}
      </Button>
    </span>
  )
}

type EmptyProps = { icon: LucideIcon; title: string; description?: string; children?: ReactNode }

/**
 * Children land in the place for actions, below no text of their own, so buttons are what belongs
 * here.
 */
export const PanelEmptyState = ({ icon, title, description, children }: EmptyProps) => (
  <EmptyState size="panel" icon={icon} title={title} text={description} actions={children} />
)

/**
 * The group knows nothing of its items: the caller draws each one and gives it a key, which must
 * be unique within the list. Folding is left to the browser's details element, so defaultOpen sets
 * how it starts and no click is reported back.
 */
type GroupProps<Item> = {
  kind: PlaceholderKind
  items: Item[]
  defaultOpen?: boolean
  renderItem: (item: Item) => ReactNode
  getKey: (item: Item) => string
}

/** What is filled with things of one kind. */
export function PlaceholderKindGroup<Item>({ kind, items, defaultOpen = false, renderItem, getKey }: GroupProps<Item>) {
  const { t } = useTranslation('editor')
  // A kind without items leaves no heading behind. This comes after the hook, as React needs the
  // same hooks in each render.
  if (items.length === 0) return null
  const { icon: Icon, label } = kindLooks[kind]
  return (
    <details open={defaultOpen} className="group/kind">
      <summary className="ring-inset-focus flex h-8 cursor-default list-none items-center gap-2 rounded-sm text-sm font-medium hover:bg-hover [&::-webkit-details-marker]:hidden">
        <Icon size={14} className="shrink-0 text-muted-foreground" aria-hidden />
        <span className="min-w-0 truncate">{t(label.key, label.english)}</span>
        <span className="tnum text-xs font-normal text-subtle-foreground">{items.length}</span>
        <span className="ms-auto text-subtle-foreground transition-transform duration-base group-open/kind:fold-open">
          <ChevronRight size={14} aria-hidden />
        </span>
      </summary>
      <ul>
        {items.map((item) => (
          <li key={getKey(item)}>{renderItem(item)}</li>
        ))}
      </ul>
    </details>
  )
}
