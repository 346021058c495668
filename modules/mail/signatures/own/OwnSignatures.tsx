import { useQuery } from '@tanstack/react-query'
import { Plus, Star } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { renderSignature } from '~/shared/signatures/renderSignature'
import { SignatureRow } from '~/shared/signatures/SignatureRow'
import { toPersonalSignatureForm, type MailSignature } from '~/shared/signatures/signatures'
import {
  changeOwnSignature,
  companySignaturesQuery,
  deleteOwnSignature,
  ownSignaturesQuery,
} from '~/shared/signatures/signaturesData'
import { useSignatureContext } from '~/shared/signatures/useMailSignature'
import { useSignatureChange } from '~/shared/signatures/useSignatureChange'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { SignatureDialog } from './SignatureDialog'

/** What stands below the person's mail. */
export function OwnSignatures() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const signatures = useQuery(ownSignaturesQuery(workspaceId, useUserId()))
  const { data: templates = [] } = useQuery(companySignaturesQuery(workspaceId))
  const context = useSignatureContext()
  const change = useSignatureChange(changeOwnSignature)
  const remove = useSignatureChange(deleteOwnSignature)
  const [edited, setEdited] = useState<MailSignature | 'new'>()
  const templatesById = Object.fromEntries(templates.map((template) => [template.id, template]))
  const render = (signature: Parameters<typeof renderSignature>[0]) =>
    renderSignature(signature, { ...context, templatesById })

  return (
    <FormSection
      columns={1}
      title={t('signatures.title', 'Signatures')}
      text={t('signatures.titleText', 'They appear below your emails. Your company may add a line of its own.')}
    >
      <QueryView query={signatures} size="panel" errorTitle={t('signatures.failed', 'Signatures could not be loaded')}>
        {(own) => (
          <>
            <ul className="rounded-lg border bg-card">
              {own.length === 0 && (
                <SignatureRow
                  name={t('signatures.automatic', 'From your profile')}
                  html={render(toPersonalSignatureForm())}
                  tags={<Tag>{t('signatures.default', 'Default')}</Tag>}
                  onEdit={() => setEdited('new')}
                />
              )}
              {own.map((signature) => (
                <SignatureRow
                  key={signature.id}
                  name={signature.name}
                  html={render(signature)}
                  picture={signature.source_type === 'image' ? signature.image_url : undefined}
                  tags={signature.is_default && <Tag color="blue">{t('signatures.default', 'Default')}</Tag>}
                  onEdit={() => setEdited(signature)}
                  more={
                    !signature.is_default && {
                      label: t('signatures.makeDefault', 'Make default'),
                      icon: Star,
                      onSelect: () => change.mutate({ id: signature.id, is_default: true }),
                    }
                  }
                  stored={{
                    isActive: signature.is_active,
                    onSwitch: (is_active) => change.mutate({ id: signature.id, is_active }),
                    deletion: t('signatures.deleteText', 'Emails that have already been sent keep it.'),
                    onDelete: () => remove.mutate(signature.id),
                  }}
                />
              ))}
            </ul>
            <div>
              <Button icon={Plus} onClick={() => setEdited('new')}>
                {t('signatures.add', 'Add signature')}
              </Button>
            </div>
          </>
        )}
      </QueryView>
      {edited && (
        <SignatureDialog
          signature={edited === 'new' ? undefined : edited}
          templates={templates.filter((one) => one.enforce_mode === 'recommended' && one.is_active)}
          onClose={() => setEdited(undefined)}
        />
      )}
    </FormSection>
  )
}
