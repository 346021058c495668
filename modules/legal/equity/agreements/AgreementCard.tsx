import { useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText, Send } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { envelopeEditorAddress } from '~/modules/legal/services/signing/envelopes'
import { ContractDialog } from '~/shared/people/ContractDialog'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textOf } from '~/packages/core/markup/textOf'
import { LetterLanguage } from '~/shared/customers/LetterLanguage'
import { SideCard } from '~/shared/records/SideCard'
import { StateBadge } from '~/shared/records/states'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { useEquityRights, useRegister } from '~/modules/legal/equity/useEquity'
import { agreementState, agreementStates, type GrantAgreement } from './agreements'
import { agreementQuery, keepAgreement } from './agreementsData'
import { useAgreementLanguage, useGrantAgreement } from './useGrantAgreement'

type Props = {
  grantId: string
  /** Of the holder. */
  email: string | null
  isOver: boolean
}

/** How far the agreement about a grant has come, and what is next. */
export function AgreementCard({ grantId, email, isOver }: Props) {
  const { t } = useTranslation('equity')
  const rights = useEquityRights()
  // Nobody signs for what has ended.
  const canEdit = rights.canEdit && !isOver
  const { data: [agreement] = [], isSuccess } = useQuery(agreementQuery(grantId))
  const { company } = useRegister()
  const { write } = useGrantAgreement(company)
  const usual = useAgreementLanguage(company, email)
  const [chosen, setLanguage] = useState<string>()
  const language = chosen ?? usual
  if (!isSuccess || (!agreement && !canEdit)) return null
  return (
    <SideCard title={t('agreement.title', 'Agreement')}>
      {agreement ? (
        <Agreement agreement={agreement} canEdit={canEdit} />
      ) : (
        <div className="flex flex-wrap items-center gap-2">
          <Button
            size="sm"
            icon={FileText}
            loading={write.isPending}
            onClick={() => write.mutate({ grantId, language: chosen })}
          >
            {t('agreement.write', 'Write the agreement')}
          </Button>
          {language && <LetterLanguage value={language} onChange={setLanguage} />}
        </div>
      )}
    </SideCard>
  )
}

function Agreement({ agreement, canEdit }: { agreement: GrantAgreement; canEdit: boolean }) {
  const { t } = useTranslation('equity')
  const queryClient = useQueryClient()
  const { write, send, canSend } = useGrantAgreement(useRegister().company)
  // Whoever tries again after a lost answer sends the same envelope.
  const [envelopeId] = useState(() => crypto.randomUUID())
  const [isOpen, setOpen] = useState(false)
  const { grant_id, envelope_id, html_content, status, sent_at, problem } = agreement
  const isWritten = status === 'draft' || status === 'declined'
  const state = agreementState(agreement)
  const change = async (html: string) => {
    await keepAgreement(grant_id, html)
    await queryClient.invalidateQueries({ queryKey: ['grant-agreements'] })
  }
  const isOpenDraft = canEdit && isWritten && !envelope_id
  const writeIn = async (language: string) => {
    const isSure = await askToConfirm({
      title: t('agreement.anew', 'Write the agreement in another language?'),
      text: t('agreement.anewText', 'What somebody has changed in its text is lost.'),
      action: t('agreement.write', 'Write the agreement'),
    })
    if (isSure) write.mutate({ grantId: grant_id, language })
  }
  return (
    <div className="grid gap-2 text-sm">
      <p className="flex flex-wrap items-center gap-2">
        <StateBadge states={agreementStates} state={state} stored={status} />
        {status !== 'draft' && (
          <span className="text-muted-foreground">
            <Day value={sent_at} />
          </span>
        )}
      </p>
      {problem && <p className="text-xs break-words text-red-text">{problem}</p>}
      <div className="flex flex-wrap gap-2">
        <Button size="sm" icon={FileText} onClick={() => setOpen(true)}>
          {t('agreement.read', 'Read')}
        </Button>
        {isOpenDraft && (
          <LetterLanguage
            value={languageWritten(textOf(html_content))}
            onChange={(language) => void writeIn(language)}
          />
        )}
        {canEdit && canSend && status === 'draft' && envelope_id ? (
          <Link
            to={envelopeEditorAddress(envelope_id)}
            className="touch-target relative self-center text-primary-text hover:underline"
          >
            {t('agreement.prepare', 'Continue with the envelope')}
          </Link>
        ) : (
          canEdit &&
          canSend &&
          state !== 'signed' &&
          state !== 'holder_signed' && (
            <Button
              size="sm"
              icon={Send}
              loading={send.isPending}
              onClick={() => send.mutate({ grantId: grant_id, envelopeId })}
            >
              {sent_at ? t('agreement.again', 'Send again') : t('agreement.send', 'Send to the holder')}
            </Button>
          )
        )}
      </div>
      {isOpen && (
        <ContractDialog
          contract={{ title: t('paper.grantAgreement', 'Grant agreement'), html_content }}
          onSave={isOpenDraft ? change : undefined}
          onClose={() => setOpen(false)}
        />
      )}
    </div>
  )
}
