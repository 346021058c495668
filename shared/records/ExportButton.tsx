import { useMutation } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

/** Takes a list along as a table. */
export function ExportButton({ onExport }: { onExport: () => Promise<void> }) {
  const { t } = useTranslation('common')
  const save = useMutation({
    mutationFn: onExport,
    meta: { failureTitle: t('listNotExported', 'The list could not be exported') },
  })
  return (
    <IconButton
      icon={Download}
      label={t('exportCsv', 'Export CSV')}
      loading={save.isPending}
      onClick={() => save.mutate()}
    />
  )
}
