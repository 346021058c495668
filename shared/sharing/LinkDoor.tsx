import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { ErrorState } from '~/shared/ui/ErrorState'
import { ClosedLink, LinkEnded, LinkPassword } from './ClosedLink'
import { openWithPassword, useLinkOpening } from './useLinkOpening'

/** What every request by a link carries. */
export type LinkAccess = { link: string; grant?: string | null }

type Answer = { success: boolean; requires_password?: boolean; code?: string; grant?: string | null }

type Props = {
  /** Of the link, as its table names it. */
  kind: string
  /** What its address ends in. */
  link: string
  /** The page behind it. It calls `openAgain` when a later request is refused. */
  children: (access: LinkAccess, openAgain: () => void) => ReactNode
  /** In place of the words that a link has ended, where its end is typed by hand. */
  ended?: ReactNode
}

/** Lets visitors through to the page of a link, once they know its password, or says that it has ended. */
export function LinkDoor({ kind, link, children, ended }: Props) {
  const { t } = useTranslation('common')
  const { answer, hasFailed, isOpening, enterPassword, openAgain } = useLinkOpening(['link', kind, link], (typed) =>
    openWithPassword(link, typed, (p_password) =>
      callAsVisitor<Answer>('/rest/v1/rpc/open_link', { p_kind: kind, p_address: link, p_password }),
    ),
  )
  if (!answer) {
    return (
      <ClosedLink>
        {hasFailed && <ErrorState title={t('link.failed', 'The page could not be loaded')} onRetry={openAgain} />}
      </ClosedLink>
    )
  }
  if (answer.requires_password)
    return <LinkPassword problem={answer.code} isChecking={isOpening} onSubmit={enterPassword} />
  return answer.success ? children({ link, grant: answer.grant }, openAgain) : (ended ?? <LinkEnded />)
}
