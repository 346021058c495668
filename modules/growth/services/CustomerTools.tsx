import { useMutation } from '@tanstack/react-query'
import { Download, SearchCheck, Upload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSearchParams } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useCrmRights } from '~/shared/customers/useCrmRights'

/** Opens the import over the page that one is on. */
export function ImportButton() {
  const { t } = useTranslation('crm')
  const [, setParams] = useSearchParams()
  const open = () =>
    setParams((before) => {
      before.set('import', '')
      return before
    })
  return (
    <Button icon={Upload} onClick={open}>
      {t('import.title', 'Import')}
    </Button>
  )
}

/** What can be done with all customers at once, beside the button for a new one. */
export function CustomerTools({ kind }: { kind: 'contact' | 'company' }) {
  const trash = useTrashEntry(kind)
  const { t } = useTranslation('crm')
  const isWide = useMatchMedia('(min-width: 48rem)')
  const workspaceId = useWorkspaceId()
  const exported = useMutation({
    mutationFn: async () => {
      const { exportCustomers } = await import('~/modules/growth/importing/exportCustomers')
      await exportCustomers(workspaceId, kind === 'contact' ? 'contacts' : 'companies')
    },
    meta: { failureTitle: t('export.failed', 'The file could not be written') },
  })
  if (!useCrmRights().canEdit) return null
  return (
    <>
      {isWide && <ImportButton />}
      <MoreMenu
        entries={[
          !isWide && { label: t('import.title', 'Import'), icon: Upload, href: '?import' },
          { label: t('common:exportCsv', 'Export CSV'), icon: Download, onSelect: () => exported.mutate() },
          { label: t('quality.check', 'Check data'), icon: SearchCheck, href: '/customers/quality' },
          trash,
        ]}
      />
    </>
  )
}
