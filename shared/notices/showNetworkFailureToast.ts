import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const quietTime = 15_000
let rearming: ReturnType<typeof setTimeout> | undefined

const rearm = () => {
  clearTimeout(rearming)
  rearming = undefined
}

const holdsText = () =>
  [...document.querySelectorAll<HTMLInputElement>('input:not([type=checkbox], [type=radio]), textarea')].some(
    (field) => field.value !== '',
  ) || document.querySelector('[contenteditable=true]:not(:empty)') !== null

/** One notice for any number of requests that failed together. */
export function showNetworkFailureToast(): void {
  if (rearming) return
  rearming = setTimeout(rearm, quietTime)
  const { t } = translations
  showToast({
    kind: 'error',
    title: t('common:errors.networkRequestFailed', 'Network request failed'),
    text: t(
      'common:errors.networkRequestFailedDescription',
      "One or more requests didn't reach the server. Check your internet connection and try again. If this keeps happening, reloading the page usually fixes it.",
    ),
    // It would take along what somebody has typed.
    action: holdsText() ? undefined : { label: t('common:errors.reload', 'Reload'), onClick: () => location.reload() },
    duration: 12_000,
    onClose: rearm,
  })
}
