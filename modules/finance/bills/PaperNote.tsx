import type { UseMutationResult } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ReadPaper } from './readPaper'

type Props = { read: UseMutationResult<ReadPaper, Error, File>; isKnown: boolean }

/** Says above the fields of a bill what became of its paper. */
export function PaperNote({ read, isKnown }: Props) {
  const { t } = useTranslation('bills')
  if (read.isIdle) return null
  const { supplier, items, bill_number } = read.data ?? {}
  const isRead = Boolean(items ?? bill_number)
  const words = read.isPending
    ? t('paper.reading', 'Reading the document…')
    : !isRead
      ? t('paper.nothing', 'Nothing could be read from this document. Fill in the fields yourself.')
      : supplier && !isKnown
        ? t('paper.newSupplier', 'Check what was read. It is from {{supplier}}, who is not among your suppliers yet.', {
            supplier,
          })
        : t('paper.check', 'Check what was read from the document.')
  return <output className="mb-4 block rounded-md bg-primary-soft px-3 py-2 text-sm">{words}</output>
}
