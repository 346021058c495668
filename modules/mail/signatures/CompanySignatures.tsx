import { useQuery } from '@tanstack/react-query'
import { ArrowUp, Plus, Signature } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { renderWithPolicies } from '~/shared/signatures/renderSignature'
import { SignatureRow } from '~/shared/signatures/SignatureRow'
import type { SignatureTemplate } from '~/shared/signatures/signatures'
import {
  changeCompanySignature,
  companySignaturesQuery,
  deleteCompanySignature,
  saveCompanySignatures,
} from '~/shared/signatures/signaturesData'
import { useSignatureContext } from '~/shared/signatures/useMailSignature'
import { useSignatureChange } from '~/shared/signatures/useSignatureChange'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { CompanySignatureDialog } from './CompanySignatureDialog'
import { useModeNames } from './useModeNames'

/** What the company offers as a signature, and what it adds to everybody's. */
export function CompanySignatures() {
  const { t } = useTranslation('ui-settings')
  const signatures = useQuery(companySignaturesQuery(useWorkspaceId()))
  const context = useSignatureContext()
  const modes = useModeNames()
  const change = useSignatureChange(changeCompanySignature)
  const arrange = useSignatureChange(saveCompanySignatures)
  const remove = useSignatureChange(deleteCompanySignature)
  const [edited, setEdited] = useState<SignatureTemplate | 'new'>()
  const add = (
    <Button icon={Plus} onClick={() => setEdited('new')}>
      {t('signatures.add', 'Add signature')}
    </Button>
  )

  const moveUp = (all: SignatureTemplate[], index: number) => {
    const next = all.toSpliced(index, 1).toSpliced(index - 1, 0, all[index]!)
    arrange.mutate(next.map(({ id, workspace_id, name }, sort_order) => ({ id, workspace_id, name, sort_order })))
  }
  return (
    <FormSection
      columns={1}
      title={t('signatures.ofCompany', 'For everyone')}
      text={t(
        'signatures.companyText',
        'What everyone may choose, and lines that appear in their emails in this order.',
      )}
    >
      <QueryView
        query={signatures}
        errorTitle={t('signatures.failed', 'Signatures could not be loaded')}
        empty={
          <EmptyState
            icon={Signature}
            title={t('signatures.noneOfCompany', 'No signatures yet')}
            text={t(
              'signatures.noneOfCompanyText',
              'Write one for everyone, or a line that appears below every email.',
            )}
            actions={add}
          />
        }
      >
        {(all) => (
          <>
            <ul className="rounded-lg border bg-card">
              {all.map((signature, index) => (
                <SignatureRow
                  key={signature.id}
                  name={signature.name}
                  html={renderWithPolicies('', [{ ...signature, enforce_mode: 'append' }], context)}
                  tags={
                    <Tag color={signature.enforce_mode === 'recommended' ? 'neutral' : 'blue'}>
                      {modes[signature.enforce_mode]?.short}
                    </Tag>
                  }
                  onEdit={() => setEdited(signature)}
                  more={
                    index > 0 && {
                      label: t('signatures.moveUp', 'Move up'),
                      icon: ArrowUp,
                      onSelect: () => moveUp(all, index),
                    }
                  }
                  stored={{
                    isActive: signature.is_active,
                    onSwitch: (is_active) => change.mutate({ id: signature.id, is_active }),
                    deletion: t(
                      'signatures.deleteCompanyText',
                      'People who use it as their own signature will no longer have one.',
                    ),
                    onDelete: () => remove.mutate(signature.id),
                  }}
                />
              ))}
            </ul>
            <div>{add}</div>
          </>
        )}
      </QueryView>
      {edited && (
        <CompanySignatureDialog
          signature={edited === 'new' ? undefined : edited}
          order={signatures.data?.length ?? 0}
          onClose={() => setEdited(undefined)}
        />
      )}
    </FormSection>
  )
}
