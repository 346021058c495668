import { useMutation } from '@tanstack/react-query'
import { Paperclip } from 'lucide-react'
import { StoredDocument } from '~/modules/files/services/viewers/StoredDocument'
import { EmptyLine } from '~/modules/finance/services/PageSection'
import { paperBucket, storePaper } from '~/modules/finance/services/storedFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFile } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { paperKinds } from './BillDocument'
import { updateBill, type WholeBill } from './billsData'
import { useRefreshBills } from './useBills'

/** The paper of a bill below its lines. One that is missing takes a line, in which it can be added. */
export function BillPaper({ bill, canEdit }: { bill: WholeBill; canEdit: boolean }) {
  const { t } = useTranslation('bills')
  const refresh = useRefreshBills()
  const add = useMutation({
    mutationFn: async (file: File) => {
      const document_path = await storePaper(bill.workspace_id, 'bills', file)
      await updateBill(bill.id, { document_path, document_name: file.name })
    },
    onSuccess: () => refresh(),
    meta: { failureTitle: t('document.notStored', 'The file could not be stored') },
  })
  if (bill.document_path) {
    return (
      <StoredDocument
        bucket={paperBucket}
        path={bill.document_path}
        name={bill.document_name ?? t('document.title', 'Document')}
      />
    )
  }
  return (
    <div className="flex min-h-8 flex-wrap items-center gap-x-3 gap-y-1">
      <EmptyLine>{t('document.none', 'No document from the supplier')}</EmptyLine>
      {canEdit && (
        <Button
          variant="link"
          size="sm"
          icon={Paperclip}
          loading={add.isPending}
          onClick={() => chooseFile(paperKinds, (file) => add.mutate(file))}
        >
          {t('document.addShort', 'Add document')}
        </Button>
      )}
    </div>
  )
}
