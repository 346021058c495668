import { useCallback } from 'react'
import { useTranslation } from 'react-i18next'
import { useActiveFlow } from './FlowProvider'

type Values = Record<string, unknown>

/** The text function of screens that a flow may reword: `copy('key', 'English default', values)`. */
export function useFlowCopy() {
  const { t, i18n } = useTranslation('onboarding')
  const copy = useActiveFlow().flow?.definition.copy
  const { language } = i18n
  return useCallback(
    (key: string, english?: string | Values, values?: Values): string => {
      const given = typeof english === 'string' ? values : english
      const own = copy?.[key]
      if (!own) return typeof english === 'string' ? t(key, english, given ?? {}) : t(key, given ?? {})
      const hasValues = given && Object.keys(given).length > 0
      return hasValues ? i18n.services.interpolator.interpolate(own, given, language, {}) : own
    },
    [copy, language, t, i18n],
  )
}
