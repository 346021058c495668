import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeDay } from '~/shared/ui/days'
import { rateAddress } from './postings'

type Props = { currency: string; books: string; day: string | null | undefined }

/** Why amounts stand by themselves, and where that is put right. */
export function MissingRateNote({ currency, books, day }: Props) {
  const { t, i18n } = useTranslation('finance')
  return (
    <p className="px-4 pb-3 text-sm text-muted-foreground md:px-6">
      {t('salesTax.noRate', 'These amounts stand by themselves, as the exchange rate of their days is missing.')}{' '}
      {day && (
        <Link to={rateAddress(currency, day, books)} className="text-primary-text underline">
          {t('salesTax.addRate', 'Add the one for {{day}}', { day: writeDay(day, i18n.language) })}
        </Link>
      )}
    </p>
  )
}
