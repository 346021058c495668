import { useQuery } from '@tanstack/react-query'
import { backgroundQuery } from '~/modules/legal/services/signing/BackgroundField'
import { SigningExperience } from '~/modules/legal/services/signingPage/SigningExperience'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { signingMailMarkup, signingMailWords, type SigningMailKind } from '~/packages/core/signing/signingMail'
import type { SigningField } from '~/packages/core/signing/openedSigning'
import { useUserId } from '~/packages/core/identity/useUserId'
import { workspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { samplePaper } from './samplePaper'
import { sampleTemplateVariables } from './sampleTemplateVariables'
import type { SigningSettings } from './signingSettings'
import { useSigningBrand } from './useSigningBrand'

export type Shown = 'page' | SigningMailKind

/** What a signer gets to see, with somebody's made-up name in it. */
export function SignersView({ shown, draft }: { shown: Shown; draft: SigningSettings }) {
  return shown === 'page' ? <SamplePage draft={draft} /> : <SampleMail kind={shown} draft={draft} />
}

const place = { page: 0, label: '', required: true, value: '', height: 0.05 }
const fields: SigningField[] = [
  { ...place, id: 'signature', type: 'signature', x: 0.12, y: 0.62, width: 0.34 },
  { ...place, id: 'date', type: 'date', x: 0.52, y: 0.62, width: 0.2 },
]

function SamplePage({ draft }: { draft: SigningSettings }) {
  const { t } = useTranslation('esignature')
  const { workspace, color } = useSigningBrand(draft)
  const { data: picture } = useQuery(backgroundQuery(draft.signing_page_background_image || null))
  const { signer_name, signer_email } = sampleTemplateVariables({ signer_name: 0, signer_email: 0 })
  return (
    <div inert className="h-full overflow-y-auto rounded-lg border shadow-md">
      <SigningExperience
        isSample
        document={t('sampleDocument', 'Sample agreement')}
        workspace={workspace}
        color={draft.signing_page_show_branding ? color : null}
        logo={draft.branding_logo_url || null}
        hasLogo={draft.signing_page_show_logo}
        hasName={draft.signing_page_show_branding}
        ground={draft.signing_page_background_color || null}
        picture={draft.signing_page_background_image ? (picture ?? null) : null}
        welcome={draft.signing_page_welcome_message}
        legal={draft.signing_page_legal_disclaimer}
        completion={draft.signing_page_completion_message}
        file={null}
        pages={[{ address: samplePaper, width: 595, height: 842 }]}
        fields={fields}
        navigationOrder={fields.map(({ id }) => id)}
        signer={{ name: signer_name, email: signer_email }}
        onComplete={async () => undefined}
      />
    </div>
  )
}

function SampleMail({ kind, draft }: { kind: SigningMailKind; draft: SigningSettings }) {
  const { t } = useTranslation('esignature')
  const { workspace, color } = useSigningBrand(draft)
  const userId = useUserId()
  const sender = useWorkspacePeople().find(({ id }) => id === userId)?.name
  const samples = sampleTemplateVariables({ signer_name: 0, sender_name: 0, document_title: 0 })
  const variables = { ...samples, sender_name: sender ?? samples.sender_name, company: workspace.name }
  const words = signingMailWords(draft, kind, variables)
  const markup = signingMailMarkup({
    ...words,
    paragraphs: [`Hi ${samples.signer_name},`, words.body],
    href: '#',
    note: 'This link is yours alone. Please do not pass it on.',
    company: workspace.name,
    logo: draft.branding_logo_url || workspaceSigns(workspace).logo,
    color,
  })
  return (
    <div className="flex h-full flex-col overflow-hidden rounded-lg border bg-[white] text-[#111827] shadow-md">
      <p className="border-b px-6 py-4 text-base font-semibold">{words.subject}</p>
      <iframe
        sandbox=""
        title={t('sampleMail', 'Sample email')}
        srcDoc={`<body style="margin:24px">${markup}</body>`}
        className="min-h-0 w-full flex-1"
      />
    </div>
  )
}
