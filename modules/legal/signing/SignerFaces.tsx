import { Check } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'

type Signer = { id: string; name: string; status: string; recipient_type: string | null; order_index: number | null }

const most = 5

/** Who is asked to sign, in the order of their steps; a tick says that somebody has. */
export function SignerFaces({ signers }: { signers: Signer[] }) {
  const { t } = useTranslation('esignature')
  const asked = signers
    .filter((signer) => signer.recipient_type !== 'cc')
    .toSorted((one, other) => (one.order_index ?? 1) - (other.order_index ?? 1))
  const rest = asked.length - most
  return (
    <span className="inline-flex items-center gap-1.5">
      {asked.slice(0, most).map(({ id, name, status }) => {
        const label = status === 'signed' ? t('hasSigned', '{{name}} has signed', { name }) : name
        return (
          <span key={id} title={label} className="relative flex">
            <Avatar name={name} size={24} />
            <span className="sr-only">{label}</span>
            {status === 'signed' && (
              <span className="absolute -end-1 bottom-0 flex size-3 items-center justify-center rounded-full bg-green text-[white] ring-2 ring-card">
                <Check size={8} strokeWidth={4} aria-hidden />
              </span>
            )}
          </span>
        )
      })}
      {rest > 0 && <span className="tnum text-xs text-muted-foreground">+{rest}</span>}
    </span>
  )
}
