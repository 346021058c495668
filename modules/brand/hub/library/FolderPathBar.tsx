/*
 * Draws the section and the folders of the path as links, outermost first, with the open folder at
 * the end as plain text. For the path [A, B], the section and A are links and B is marked as the
 * current page.
 */
import { ChevronRight } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { HubFolder } from '~/modules/brand/hub/hubData'
import { type SectionId, sections } from '~/modules/brand/hub/sections'

/** The way back from a folder to its section. */
export function FolderPathBar({ section, path }: { section: SectionId; path: HubFolder[] }) {
  const { t } = useTranslation('brand')
  // The section has to be in the sections list; for an unknown id, find gives undefined and taking
  // label from it throws. Each link below replaces the whole query string, so other parameters in
  // the address do not survive the step.
  const { label } = sections.find(({ id }) => id === section)!
  return (
    <nav
      aria-label={t('folder.path', 'Folder')}
      className="flex min-w-0 items-center gap-1.5 text-sm whitespace-nowrap"
    >
      <Link to={`?section=${section}`} className="touch-target relative text-muted-foreground hover:text-foreground">
        {t(label.key, label.english)}
      </Link>
      {path.map(({ id, name }, index) => (
        <span key={id} className="flex items-center gap-1.5">
          <ChevronRight size={14} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
          {index === path.length - 1 ? (
            <span aria-current="page" className="font-medium">
              {name}
            </span>
          ) : (
            <Link
              to={`?section=${section}&folder=${id}`}
              className="touch-target relative text-muted-foreground hover:text-foreground"
            >
              {name}
            </Link>
          )}
        </span>
      ))}
    </nav>
  )
}
