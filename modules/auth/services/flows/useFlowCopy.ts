/*
 * Gives screens a text function that prefers the wording in the active flow's definition and
 * otherwise falls back to the onboarding translations.
 */
import { useCallback } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { useActiveFlow } from './FlowProvider'

type Values = Record<string, unknown>

/** The text function of screens that a flow may reword: `copy('key', 'English default', values)`. */
export function useFlowCopy() {
  const { t } = useTranslation('onboarding')
  const copy = useActiveFlow().flow?.definition.copy
  return useCallback(
    (key: string, english?: string | Values, values?: Values): string => {
      // Without an English default the values stand second: copy('key', { name }) fills them just
      // as copy('key', 'Hi', { name }) does.
      const given = typeof english === 'string' ? values : english
      const own = copy?.[key]
      // An empty wording in the flow counts as none.
      if (!own) return typeof english === 'string' ? t(key, english, given ?? {}) : t(key, given ?? {})
      return fillPlaceholders(own, given ?? {})
    },
    [copy, t],
  )
}
