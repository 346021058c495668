import { ChevronRight } from 'lucide-react'
import { Link } from 'react-router'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'

type Props = {
  /** The way to the open folder, which comes last. */
  folders: LibraryFolder[]
  /** What the page is called without a folder. */
  top: string
  /** What stands above the top. */
  start?: { to: string; name: string }
  addressOf: (folderId: string | null) => string
}

/** The way to the open folder. Where there is little room, one step back. */
export function LibraryPath({ folders, top, start, addressOf }: Props) {
  const { t } = useTranslation('files')
  const above = folders.at(-2)
  const steps = [
    ...(start ? [start] : []),
    ...(folders.length > 0 ? [{ to: addressOf(null), name: top }] : []),
    ...folders.slice(0, -1).map(({ id, name }) => ({ to: addressOf(id), name })),
  ]
  return (
    <>
      {folders.length > 0 && (
        <span className="lg:hidden">
          <BackToList
            href={addressOf(above?.id ?? null)}
            label={t('backTo', 'Back to {{name}}', { name: above?.name ?? top })}
          />
        </span>
      )}
      {steps.length > 0 && (
        <nav aria-label={t('path', 'Path')} className="hidden min-w-0 shrink items-center gap-2 lg:flex">
          {steps.map(({ to, name }) => (
            <span key={to} className="flex min-w-0 items-center gap-2">
              <Link to={to} className="heading truncate text-xl text-muted-foreground hover:text-foreground">
                {name}
              </Link>
              <ChevronRight size={16} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
            </span>
          ))}
        </nav>
      )}
    </>
  )
}
