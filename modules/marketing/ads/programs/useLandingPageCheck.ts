/*
 * Waits until typing pauses, asks the backend function whether the address can be reached, and
 * keeps the answer together with the address it belongs to. A ref holds the address asked about
 * last, so that slow answers to earlier ones are dropped. The caller sees a state only while it
 * fits what stands in the field.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useSettled } from '~/shared/ui/useSettled'

export type LandingPageState = { status: 'idle' | 'checking' | 'valid' | 'invalid'; message?: string }

/** Whether people find a page behind an address while it is typed. An answer to an earlier one says nothing of the present. */
export function useLandingPageCheck(url: string): LandingPageState {
  const { t } = useTranslation('adPrograms')
  const [state, setState] = useState<LandingPageState & { url?: string }>({ status: 'idle' })
  const latest = useRef('')
  const checkLandingPage = useCallback(
    async (typed: string) => {
      latest.current = typed
      // Answers may arrive out of order. If A is asked, then B, and A answers last, latest holds B
      // and A's answer is discarded.
      const tell = (next: LandingPageState) => {
        if (latest.current === typed) setState({ ...next, url: typed })
      }
      // Seven characters or fewer count as unfinished and bring no complaint; from eight on, the
      // address must parse before the backend is asked.
      if (typed.length < 8) return tell({ status: 'idle' })
      if (!URL.canParse(typed)) return tell({ status: 'invalid', message: t('page.invalid', 'Invalid URL format') })
      tell({ status: 'checking' })
      try {
        const found = await callFunction('validate-landing-page', { url: typed })
        if (found.reachable) {
          // A final address that differs by a closing slash alone is not reported as a redirect.
          const isMoved = found.final_url && found.final_url !== typed && found.final_url !== `${typed}/`
          const message = isMoved ? t('page.redirects', 'Redirects to {{url}}', { url: found.final_url }) : undefined
          return tell({ status: 'valid', message })
        }
        // Without a status code the text reads "HTTP error". A reason given by the function itself
        // takes precedence over this one.
        const status = String(found.status_code ?? 'error')
        const rejected = t('page.http', 'HTTP {{status}} — this URL may cause ad rejections', { status })
        tell({ status: 'invalid', message: found.error ? await translateRefusal(found.error) : rejected })
      } catch {
        // Nothing is known then, good or bad.
        tell({ status: 'idle' })
      }
      return undefined
    },
    [t],
  )
  const settled = useSettled(url.trim(), 500)
  // A change of language brings a new t and so a new callback, which runs the check again and
  // renews the message.
  useEffect(() => void checkLandingPage(settled), [checkLandingPage, settled])
  // Between a keystroke and the settled check, the stored state still belongs to the former
  // address, so idle is returned instead.
  return state.url === url.trim() ? state : { status: 'idle' }
}
