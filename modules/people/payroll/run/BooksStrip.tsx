import { colon } from '~/packages/core/languages/colon'
import { TriangleAlert } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { missingRateAddress } from '~/modules/finance/services/postings'
import { writeDay } from '~/shared/ui/days'

/** Why a paid run does not stand in the books yet: only a rate of exchange can be missing. */
export function BooksStrip({ problem }: { problem: string | null }) {
  const { t, i18n } = useTranslation('payroll')
  if (!problem) return null
  const [, currency = '', day = ''] = problem.split(' ')
  return (
    <p className="flex items-start gap-2 border-t bg-amber-soft px-4 py-2.5 text-sm text-amber-text md:px-6">
      <TriangleAlert size={16} aria-hidden className="mt-0.5 shrink-0" />
      <span>
        <b className="font-semibold">
          {t('books.waits', 'Not in the books yet')}
          {colon()}
        </b>
        {t(
          'books.noRate',
          'There is no exchange rate for {{currency}} on {{day}}. The run is entered as soon as there is one.',
          { currency, day: day && writeDay(day, i18n.language) },
        )}{' '}
        <Link to={missingRateAddress({ hint: problem }) ?? '/finance/settings'} className="font-medium underline">
          {t('books.add', 'Add a rate')}
        </Link>
      </span>
    </p>
  )
}
