/*
 * Draws the backlinks it is given and fetches nothing itself. Each row links by source_page_id,
 * while its name and icon come from the joined source page. The usual icon counts as none, and an
 * empty title gives way to the translated word for an untitled page.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { MentionIcon } from '~/modules/knowledge/wiki/editing/MentionIcon'
import { ownIcon, pageAddress } from '~/modules/knowledge/wiki/pages'
import type { Backlink } from '~/modules/knowledge/wiki/pagesData'

/** Pages that mention this one. */
export function BacklinksPanel({ backlinks }: { backlinks: Backlink[] }) {
  const { t } = useTranslation('kb')
  // Without mentions the whole section stays away, heading included. Below this line the count is
  // at least 1, so one wording for 1 and one for more are enough.
  if (backlinks.length === 0) return null
  return (
    <section className="p-2">
      <h2 className="px-2 py-1.5 text-xs text-muted-foreground">
        {backlinks.length === 1
          ? t('wiki.onePageLinks', '1 page linking to this')
          : t('wiki.pagesLink', '{{number}} pages linking to this', { number: backlinks.length })}
      </h2>
      <ul>
        {backlinks.map(({ id, source_page_id, source }) => (
          <li key={id}>
            <Link
              to={pageAddress(source_page_id)}
              className="flex min-h-8 items-center gap-2 rounded-md px-2 text-sm hover:bg-hover pointer-coarse:min-h-11"
            >
              <MentionIcon type="page" icon={ownIcon(source)} />
              <span className="min-w-0 flex-1 truncate">{source.title || t('wiki.untitled', 'Untitled')}</span>
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}
