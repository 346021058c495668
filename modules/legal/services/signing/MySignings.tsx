import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { PenLine } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mySigningsQuery } from '~/modules/legal/services/signing/mySigningsQuery'
import { useOpenSigning } from '~/modules/legal/services/signing/useOpenSigning'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'

type Props = {
  empty?: ReactNode
  /** Its distance from what stands around it. */
  className?: string
}

/** What waits for the person's own signature. */
export function MySignings({ empty = null, className = 'not-first:mt-3' }: Props) {
  const { t } = useTranslation('esignature')
  const { data = [], isPending } = useQuery(mySigningsQuery(useUserId()))
  const { open, opening } = useOpenSigning()
  if (data.length === 0) return isPending ? null : empty
  return (
    <section
      aria-label={t('forYou', 'Waiting for your signature')}
      className={classes('rounded-lg border bg-background', className)}
    >
      <h2 className="px-4 pt-3 text-sm font-semibold">{t('forYou', 'Waiting for your signature')}</h2>
      <ul className="max-h-48 divide-y overflow-y-auto">
        {data.map(({ signer_id, name, sender, workspace }) => (
          <li key={signer_id} className="flex items-center gap-3 px-4 py-2.5 text-sm">
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium">{name}</span>
              <span className="block truncate text-xs text-muted-foreground">
                {[sender, workspace].filter(Boolean).join(comma())}
              </span>
            </span>
            <Button size="sm" icon={PenLine} loading={opening === signer_id} onClick={() => open(signer_id)}>
              {t('sign', 'Sign')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** The same on Home, where it stands only while something waits. */
export const HomeSignings = () => <MySignings />

/** The same above the requests of colleagues. */
export const RequestSignings = () => <MySignings className="mx-4 mt-4 mb-2 md:mx-6" />
