import { useQuery } from '@tanstack/react-query'
import { PenLine } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { showToast } from '~/shared/ui/showToast'
import { mySigningsQuery } from './envelopesData'

type Props = {
  empty?: ReactNode
  /** Keeps the distance of a list from the edges of its page. */
  isOnList?: boolean
}

/** What waits for the person's own signature. */
export function MySignings({ empty = null, isOnList = false }: Props) {
  const { t } = useTranslation('esignature')
  const { data = [], isPending } = useQuery(mySigningsQuery(useUserId()))
  const [opening, setOpening] = useState<string>()

  async function open(signerId: string): Promise<void> {
    // A tab that opens after waiting would be blocked.
    const tab = window.open('', '_blank')
    setOpening(signerId)
    try {
      const { address } = await callFunction<{ address: string }>('my-signing-token', { signerId })
      if (tab) tab.location.href = address
      else window.location.assign(address)
    } catch (error) {
      tab?.close()
      showToast({
        kind: 'error',
        title: t('notOpened', 'The document could not be opened'),
        text: error instanceof Error ? error.message : undefined,
      })
    } finally {
      setOpening(undefined)
    }
  }
  if (data.length === 0) return isPending ? null : empty
  return (
    <section
      aria-label={t('forYou', 'Waiting for your signature')}
      className={classes('rounded-lg border bg-background', isOnList ? 'mx-4 mb-4 md:mx-6' : 'not-first:mt-3')}
    >
      <h2 className="px-4 pt-3 text-sm font-semibold">{t('forYou', 'Waiting for your signature')}</h2>
      <ul className="max-h-48 divide-y overflow-y-auto">
        {data.map(({ signer_id, name, sender, workspace }) => (
          <li key={signer_id} className="flex items-center gap-3 px-4 py-2.5 text-sm">
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium">{name}</span>
              <span className="block truncate text-xs text-muted-foreground">
                {[sender, workspace].filter(Boolean).join(', ')}
              </span>
            </span>
            <Button size="sm" icon={PenLine} loading={opening === signer_id} onClick={() => void open(signer_id)}>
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
