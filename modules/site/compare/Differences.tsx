import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SiteCompetitor } from '~/modules/site/services/data/categories'

/** What is done how: a table, and on phones one block for each line. */
export function Differences({ of: { name, differences } }: { of: SiteCompetitor }) {
  const { t } = useTranslation('site')
  const label = t('pages.compare.table', '{{name}} and Zorvex side by side', { name })
  return (
    <table aria-label={label} className="site-text block w-full text-start md:table md:table-fixed">
      <thead className="max-md:sr-only">
        <tr className="text-lg text-muted-foreground">
          <th>
            <span className="sr-only">{t('pages.compare.differences', 'What changes')}</span>
          </th>
          <th className="py-3 text-start font-medium">{name}</th>
          <th className="py-3 text-start font-medium">Zorvex</th>
        </tr>
      </thead>
      <tbody className="max-md:block">
        {differences.map(([subject, there, here]) => (
          <tr key={subject} className="border-t max-md:block max-md:py-4">
            <th className="site-name py-4 pe-6 text-start max-md:block max-md:py-0">{subject}</th>
            <td className="py-4 pe-6 text-muted-foreground max-md:block max-md:py-1">{there}</td>
            <td className="py-4 max-md:block max-md:py-0">{here}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
