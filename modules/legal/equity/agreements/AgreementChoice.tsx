import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { isNewHolder } from '~/modules/legal/equity/HolderPicker'
import { holderQuery } from '~/modules/legal/equity/equityData'
import type { PaperGrant } from '~/modules/legal/equity/papers/paperForm'
import { useRegister } from '~/modules/legal/equity/useEquity'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { LetterLanguage } from '~/shared/customers/LetterLanguage'
import { ContractDialog } from '~/shared/people/ContractDialog'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import type { Option } from '~/shared/ui/options'
import { useAgreementLanguage, useGrantAgreement } from './useGrantAgreement'

type Choice = { auto_generate_document: boolean; send_invite: boolean; language: string | undefined }
type Props = {
  holder: Option | null
  /** The grant as the form has it. */
  grant: Omit<PaperGrant, 'id' | 'holder' | 'grantee_name' | 'shares_exercised'>
  value: Choice
  onChange: (change: Partial<Choice>) => void
}

/** Whether a new grant gets its agreement at once, in which language, and how that reads before it leaves. */
export function AgreementChoice({ holder, grant, value, onChange }: Props) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { company } = useRegister()
  const { preview, canSend } = useGrantAgreement(company)
  const usual = useAgreementLanguage(company, grant.grantee_email)
  const [html, setHtml] = useState<string>()
  const { auto_generate_document: isWritten, send_invite, language } = value
  const read = async () => {
    if (!holder) return
    const known = isNewHolder(holder) ? undefined : await queryClient.fetchQuery(holderQuery(workspaceId, holder.value))
    const whole = {
      ...grant,
      id: '',
      holder: { address: known?.address ?? null },
      grantee_name: holder.label,
      shares_exercised: 0,
    }
    setHtml(await preview.mutateAsync({ grant: whole, language }))
  }
  return (
    <>
      <div className="flex min-h-8 flex-wrap items-center gap-x-2">
        <Checkbox
          label={t('agreement.write', 'Write the agreement')}
          value={isWritten}
          onChange={(next) => onChange({ auto_generate_document: next })}
        />
        {isWritten && (language ?? usual) && (
          <LetterLanguage value={language ?? usual ?? ''} onChange={(next) => onChange({ language: next })} />
        )}
        {isWritten && holder && (
          <Button
            size="sm"
            variant="ghost"
            loading={preview.isPending}
            onClick={() => void read().catch(() => undefined)}
          >
            {t('agreement.read', 'Read')}
          </Button>
        )}
      </div>
      {canSend && (
        <Checkbox
          label={t('agreement.sendIt', 'Send it to the holder')}
          disabled={!isWritten}
          value={isWritten && send_invite}
          onChange={(next) => onChange({ send_invite: next })}
        />
      )}
      {html !== undefined && (
        <ContractDialog
          contract={{ title: t('paper.grantAgreement', 'Grant agreement'), html_content: html }}
          onClose={() => setHtml(undefined)}
        />
      )}
    </>
  )
}
