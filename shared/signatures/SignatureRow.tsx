import { Pencil, Power, Trash2 } from 'lucide-react'
import { useMemo, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textOf } from '~/packages/core/markup/textOf'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tag } from '~/shared/ui/Tag'

type Props = {
  name: string
  /** What it looks like in a mail. */
  html: string
  picture?: string | null
  tags?: ReactNode
  onEdit: () => void
  /** What else can be done with it. */
  more?: MenuEntry
  /** Missing where nothing is stored yet. */
  stored?: {
    isActive: boolean | null
    onSwitch: (isActive: boolean) => void
    /** What its end means for others. */
    deletion: string
    onDelete: () => void
  }
}

/** A signature in a list, with its first words. */
export function SignatureRow({ name, html, picture, tags, onEdit, more, stored }: Props) {
  const { t } = useTranslation('ui-settings')
  const words = useMemo(() => textOf(html).replace(/\s*\n\s*/g, ' · '), [html])
  const entries: MenuEntry[] = [{ label: t('signatures.edit', 'Edit signature'), icon: Pencil, onSelect: onEdit }]
  if (stored) {
    const { isActive, onSwitch, deletion, onDelete } = stored
    const ask = async () => {
      const title = t('signatures.deleteTitle', 'Delete {{name}}?', { name })
      if (await askToConfirm({ title, text: deletion, action: t('common:delete', 'Delete') })) onDelete()
    }
    entries.push(
      more,
      {
        label: isActive ? t('signatures.switchOff', 'Switch off') : t('signatures.switchOn', 'Switch on'),
        icon: Power,
        onSelect: () => onSwitch(!isActive),
      },
      'line',
      { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
    )
  }
  return (
    <li className="relative flex items-center gap-3 border-b py-3 ps-4 pe-2 last:border-0 hover:bg-hover">
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-2 text-sm font-medium">
          {/* The whole row opens it. */}
          <button type="button" onClick={onEdit} className="text-start wrap-anywhere after:absolute after:inset-0">
            {name}
          </button>
          {tags}
          {stored && !stored.isActive && <Tag>{t('signatures.off', 'Switched off')}</Tag>}
        </p>
        {picture ? (
          <img src={picture} alt={name} className="mt-1.5 max-h-12 max-w-full" />
        ) : (
          <p className="mt-0.5 line-clamp-2 text-xs text-muted-foreground">
            {words || <i>{t('signatures.noContent', 'No content')}</i>}
          </p>
        )}
      </div>
      <span className="relative">
        <MoreMenu name={name} size="sm" entries={entries} />
      </span>
    </li>
  )
}
