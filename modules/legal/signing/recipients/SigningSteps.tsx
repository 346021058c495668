import { comma } from '~/packages/core/languages/comma'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { HasLeft } from '~/shared/people/HasLeft'
import { Tag } from '~/shared/ui/Tag'

type Shown = {
  id: string
  name: string
  email: string | null
  order: number
  requireSmsVerification?: boolean | null
  status?: string
}

/** One person of a step. Of those who still have to sign it says who has left meanwhile. */
export function SignerLine({ signer }: { signer: Omit<Shown, 'order'> }) {
  const { name, email, requireSmsVerification, status } = signer
  return (
    <span className="min-w-0 flex-1 text-sm wrap-anywhere">
      <span className="font-medium">{name}</span> {email && <span className="text-muted-foreground">({email})</span>}{' '}
      {requireSmsVerification && <Tag>SMS</Tag>} {status !== 'signed' && <HasLeft email={email} />}
    </span>
  )
}

type Props<Signer> = { signers: Signer[]; children?: (signer: Signer) => ReactNode }

/** Who signs after whom. The people of one step sign together. */
export function SigningSteps<Signer extends Shown>({ signers, children }: Props<Signer>) {
  const { t } = useTranslation('esignature')
  const steps = [...new Set(signers.map(({ order }) => order))].toSorted((one, other) => one - other)
  return (
    <ol>
      {steps.map((step, index) => {
        const own = signers.filter(({ order }) => order === step)
        return (
          <li key={step}>
            <div className="flex items-center gap-2 text-sm">
              <span className="tnum flex size-6 items-center justify-center rounded-full bg-primary-soft text-xs font-semibold text-primary-text">
                {step}
              </span>
              {t('step', 'Step {{step}}', { step })}
              {own.length > 1 && (
                <span className="text-xs text-muted-foreground">
                  {t('together', '({{count}} sign together)', { count: own.length })}
                </span>
              )}
            </div>
            <ul className={own.length > 1 ? 'ms-3 border-s-2 border-primary/30 ps-5' : 'ps-8'}>
              {own.map((signer) => (
                <li key={signer.id} className="py-1.5">
                  {children ? children(signer) : <SignerLine signer={signer} />}
                </li>
              ))}
            </ul>
            {index < steps.length - 1 && <span aria-hidden className="ms-3 block h-3 w-px bg-border" />}
          </li>
        )
      })}
    </ol>
  )
}

/** Who gets a copy and signs nothing. */
export function CopiesTo({ people }: { people: { name: string }[] }) {
  const { t } = useTranslation('esignature')
  if (people.length === 0) return null
  return (
    <p className="mt-3 text-sm text-muted-foreground">
      {t('copiesTo', 'Copies to {{names}}', { names: people.map(({ name }) => name).join(comma()) })}
    </p>
  )
}
