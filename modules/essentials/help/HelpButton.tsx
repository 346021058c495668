/*
 * Toggles the help panel from an icon button. Whether it is open is read from the shared help
 * state, where a set ask means open, so the button also shows correctly when the help was opened
 * or closed elsewhere.
 */
import { CircleQuestionMark } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { IconButton } from '~/shared/ui/IconButton'
import { changeHelp, useHelpState } from './helpState'
import { showAsk } from './openings'

export function HelpButton() {
  const { t } = useTranslation('help')
  const workspaceId = useWorkspaceId()
  const isOpen = useHelpState().ask !== undefined
  return (
    <IconButton
      icon={CircleQuestionMark}
      iconSize={18}
      label={t('title', 'Help')}
      aria-pressed={isOpen}
      data-tour="help"
      onClick={() => (isOpen ? changeHelp({ ask: undefined }) : showAsk(workspaceId, '', 'top_bar'))}
    />
  )
}
