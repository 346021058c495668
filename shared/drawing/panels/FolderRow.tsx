import { ChevronRight, Folder, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = { folder: { name: string; itemCount?: number }; icon?: LucideIcon; onClick: () => void }

/** A folder of a library, with how much lies in it. */
export function FolderRow({ folder: { name, itemCount }, icon: Icon = Folder, onClick }: Props) {
  const { t } = useTranslation('editor')
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex w-full items-center gap-3 rounded-md p-1 text-start hover:bg-hover"
    >
      <span className="flex h-12 w-16 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
        <Icon size={20} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{name}</span>
        {itemCount !== undefined && (
          <span className="tnum block text-xs text-muted-foreground">
            {t('dam.folderItemCount', {
              count: itemCount,
              defaultValue_one: '{{count}} item',
              defaultValue_other: '{{count}} items',
            })}
          </span>
        )}
      </span>
      <ChevronRight size={16} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
    </button>
  )
}
