import { useEffect, useEffectEvent, useRef } from 'react'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formattingTag, keepFormats, languageOfTag } from '~/packages/core/languages/formats'
import { hasChosenLanguage, keepLanguageChoice, newLanguageChoice } from '~/packages/core/languages/languageChoice'
import { availableLanguages, languageToBe, loadLanguage } from '~/packages/core/languages/loadLanguage'
import { matchLanguage } from '~/packages/core/languages/matchLanguage'
import { useOmnarProfileUpdate } from '~/packages/core/people/useOmnarProfileUpdate'
import { useTheme } from '~/packages/core/theme/useTheme'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'

/** Lets this browser look as the person chose on any other one, and keeps what they choose here. */
export function FollowPreferences() {
  const { i18n } = useTranslation()
  const { context } = useOmnarContext()
  const { theme, chooseTheme } = useTheme()
  const update = useOmnarProfileUpdate()
  const quietUpdate = useOmnarProfileUpdate({ isQuiet: true })
  // What the page made up while the service was away is nobody's wish.
  const settings = context && !context.__stub ? context.user_settings : undefined
  const wanted = settings?.preferred_theme

  const takeOver = useEffectEvent(() => {
    if ((wanted === 'light' || wanted === 'dark' || wanted === 'system') && wanted !== theme) chooseTheme(wanted)
  })
  useEffect(() => takeOver(), [wanted])

  const shown = useRef(theme)
  const keep = useEffectEvent(() => {
    const isChosen = shown.current !== theme
    shown.current = theme
    if (isChosen && wanted && wanted !== theme && !update.isPending) update.mutate({ preferred_theme: theme })
  })
  useEffect(() => keep(), [theme])

  // What was chosen in this browser counts, then the profile. Emails and notices are written in its language, too.
  const language = languageOfTag(i18n.language)
  const own = settings && (settings.locale ?? '')
  const followLanguage = useEffectEvent(() => {
    const chosen = newLanguageChoice()
    if (own === undefined) return
    if (chosen || !own)
      quietUpdate.mutate({ locale: chosen ?? languageToBe() }, { onSuccess: chosen ? keepLanguageChoice : undefined })
    else if (!hasChosenLanguage()) void loadLanguage(matchLanguage([own], availableLanguages()) ?? languageToBe())
  })
  useEffect(() => followLanguage(), [language, own])

  // By it the days of payments, leave and shops begin. Without a choice it is the one of this browser.
  const hasNoClock = settings !== undefined && !settings.timezone
  const keepClock = useEffectEvent(() => {
    if (hasNoClock) quietUpdate.mutate({ timezone: browserZone() })
  })
  useEffect(() => keepClock(), [hasNoClock])

  const { date_format = null, time_format = null, first_day_of_week = null } = settings ?? {}
  const { currentWorkspace } = useCurrentWorkspace()
  const country = countryOfWorkspace(currentWorkspace) ?? null
  const isKnown = settings !== undefined && currentWorkspace !== null
  const write = useEffectEvent(() => {
    if (!isKnown) return
    const wishes = { date_format, time_format, first_day_of_week, country }
    keepFormats(wishes)
    // Another tab may have kept them already: what counts is how this one writes.
    if (formattingTag(language, wishes) !== i18n.language) void loadLanguage(languageToBe())
  })
  useEffect(() => write(), [date_format, time_format, first_day_of_week, country, isKnown])
  return null
}
