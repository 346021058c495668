import { comma } from '~/packages/core/languages/comma'
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { openFeedback } from '~/shared/feedback/openFeedback'
import { Button } from '~/shared/ui/Button'
import { ConnectionValueField } from './ConnectionValueField'

type Props = {
  /** The names of what this copy lacks. */
  settings?: readonly string[]
  returnAddress?: string
  /** The place says already that it is not available. */
  isSaid?: boolean
  /** What is missing, and what that means here, in place of "Not available here yet". */
  title?: string
  /** What this page has to say of them, in place of the usual sentence. */
  children?: ReactNode
}

/**
 * Stands wherever something needs an outside service for which this copy is not set up. People can ask for it; only who runs
 * the platform unfolds what has to be set.
 */
export function MissingSettings({ settings = [], returnAddress, isSaid, title, children }: Props) {
  const { t } = useTranslation('ui-settings')
  const { isOmnarAdmin } = useOmnarContext()
  return (
    <div className="text-sm">
      <p className="flex flex-wrap items-center gap-x-2 text-muted-foreground">
        {!isSaid && (title ?? t('integrations.notHere', 'Not available here yet'))}
        <Button variant="link" size="sm" onClick={() => openFeedback('support')}>
          {t('integrations.askForIt', 'Ask for it')}
        </Button>
      </p>
      {isOmnarAdmin && settings.length > 0 && (
        <details className="group/server mt-1 text-start">
          <summary className="flex w-fit cursor-default list-none items-center gap-1 rounded-sm text-xs text-muted-foreground hover:text-foreground [&::-webkit-details-marker]:hidden">
            <ChevronRight size={12} className="group-open/server:fold-open" aria-hidden />
            {t('integrations.forServer', 'For whoever runs the server')}
          </summary>
          <p className="mt-2 mb-1">
            {children || t('integrations.missing', 'These settings are missing on this server.')}
          </p>
          <ConnectionValueField label={t('integrations.settings', 'Settings')} value={settings.join(comma())} />
          {returnAddress && (
            <ConnectionValueField label={t('integrations.returnAddress', 'Return address')} value={returnAddress} />
          )}
        </details>
      )}
    </div>
  )
}
