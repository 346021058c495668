/*
 * Leads a signed-in person through name, brand and style, and then makes the workspace.
 * `useWizard` holds the data and the step, which the steps receive as props and the preview reads,
 * so a change in one shows beside it at once. `useBrandSources` fills in logo and colours, and
 * `useCreateWorkspace` takes the finished data. While that runs, a progress screen replaces the
 * wizard; if it fails, the wizard returns with the reason.
 */
import type { User } from '@supabase/supabase-js'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { hasName } from '~/modules/auth/services/joining/useNewcomer'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { withInlineAction } from '~/modules/auth/services/flows/withInlineAction'
import { offlineText } from '~/modules/auth/services/signIn/signInFailure'
import { signupBrand } from '~/modules/auth/services/signIn/signupBrand'
import { WizardFrame } from '~/modules/auth/services/wizard/WizardFrame'
import { WorkspacePreview } from '~/modules/auth/services/wizard/WorkspacePreview'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { signOut } from '~/packages/core/identity/signOut'
import { Button } from '~/shared/ui/Button'
import { BrandStep } from './BrandStep'
import { CreatingWorkspace } from './CreatingWorkspace'
import { NameStep } from './NameStep'
import { ProvisioningError } from './provisioning'
import { signOutToLogin } from './signOutToLogin'
import { StyleStep } from './StyleStep'
import { useBrandSources } from './useBrandSources'
import { useCreateWorkspace } from './useCreateWorkspace'
import { useWizard } from './useWizard'

/** Three short steps to a workspace of one's own, beside a view of what it will be. */
export function WorkspaceWizard({ user }: { user: User }) {
  const { t } = useTranslation('onboarding')
  const wizard = useWizard(user.id)
  const { data, step } = wizard
  const sources = useBrandSources(wizard, user.id)
  const create = useCreateWorkspace(user.id)
  const { uploadWizardLogo, generateWizardLogos, readSource } = sources
  // The preview shows work in progress during any of the three jobs: an upload, a drawing or the
  // reading of a website or document.
  const isDrawing = [uploadWizardLogo, generateWizardLogos, readSource].some(({ isPending }) => isPending)

  // Success counts too, because the mutation ends as soon as the browser is told to open the next
  // page. Without it the last step would flash up until that page arrives.
  if (create.isPending || create.isSuccess) return <CreatingWorkspace name={data.workspaceName} phase={create.phase} />
  // Set both when no session was found and when no region knew the token. Trying again can't help
  // then, so a button for a new sign-in appears.
  const isSignedOut = create.error instanceof ProvisioningError && create.error.unauthorized
  // Titles and texts are looked up by `step`, so both lists must keep the order of the steps
  // below. The number of titles is also the count that the frame shows.
  const titles = [
    t('title.name', 'Create your workspace'),
    t('title.brand', 'Make it yours'),
    t('title.style', 'Choose a style'),
  ]
  const texts = [
    t('text.name', 'The place where your team works together.'),
    t('text.brand', 'Your logo and colors, for everything that you send and publish.'),
    t('text.style', 'Your letters, quotes and invoices start from it.'),
  ]
  // The order goes from the general to the particular. A lost connection and a failure that may
  // pass get texts of their own: a 503 reads as a busy server. Other errors speak for themselves,
  // such as a 400 with "This name is protected".
  const problem = () => {
    if (isNetworkFailure(create.error)) return wordsOf(t, offlineText)
    if (create.error instanceof ProvisioningError && create.error.retryable) {
      return t('busy', 'The server could not do this. Nothing is lost. Try again in a moment.')
    }
    return create.error?.message
  }
  return (
    <WizardFrame
      title={titles[step] ?? ''}
      text={texts[step]}
      step={step}
      count={titles.length}
      preview={<WorkspacePreview data={data} isDrawing={isDrawing} />}
    >
      {step === 0 && <NameStep {...wizard} asksName={!hasName(user)} />}
      {step === 1 && <BrandStep {...wizard} sources={sources} />}
      {step === 2 && (
        <StyleStep
          {...wizard}
          onFinish={() => create.mutate(data)}
          isFinishing={create.isPending || uploadWizardLogo.isPending}
          problem={create.error ? problem() : undefined}
        />
      )}
      {isSignedOut && (
        <Button size="lg" loading={false} onClick={() => signOutToLogin('session_expired', signupBrand())}>
          {t('signInAgain', 'Sign in again')}
        </Button>
      )}
      <p className="mt-4 border-t pt-4 text-center text-sm text-muted-foreground">
        {withInlineAction(
          t('signedInAs', 'Signed in as {{email}}. Sign out', { email: user.email }),
          t('nav:signOut', 'Sign out'),
          () => void signOut(),
        )}
      </p>
    </WizardFrame>
  )
}
