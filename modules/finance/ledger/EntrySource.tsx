import { FileInput } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { entryAddress, kindOfSource } from '~/modules/finance/services/postings'
import { useFeatures } from '~/shared/nav/featureContext'

/** The document that caused an entry, with the way to it. */
export function EntrySource({ type, id }: { type: string; id: string }) {
  const { t } = useTranslation('finance')
  const { records } = useFeatures()
  const kind = records.find((one) => one.kind === kindOfSource(type))
  const Icon = kind?.icon ?? FileInput
  const href =
    type === 'journal_entry' ? entryAddress(id) : type === 'bank_account' ? `/finance/bank/${id}` : kind?.href(id)
  if (!href) return null
  return (
    <section>
      <h2 className="mb-2 text-sm font-semibold">{t('entry.comesFrom', 'Comes from')}</h2>
      <Link
        to={href}
        className="-mx-2 flex items-center gap-3 rounded-md px-2 py-1.5 pointer-coarse:min-h-11 text-sm hover:bg-hover"
      >
        <span className="flex size-7 shrink-0 items-center justify-center rounded-sm bg-blue-soft text-blue-text">
          <Icon size={16} aria-hidden />
        </span>
        {kind?.label
          ? t(kind.label.key, kind.label.english)
          : type === 'bank_account'
            ? t('entry.bankAccount', 'What a bank account began with')
            : t('entry.takenBack', 'The entry that was taken back')}
      </Link>
    </section>
  )
}
