import features from 'virtual:features/start'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { appPages } from '~/packages/core/hosts/appPages'
import { installInAppLinkInterception } from '~/packages/core/hosts/inAppLinks'
import { translations } from '~/packages/core/translations'
import type { Feature } from '~/shared/nav/feature'
import { operatorStarts } from '~/shared/nav/places'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { hasTypedText } from '~/shared/ui/filledForm'
import { router } from './router'
import { startOf } from './routesOf'

/** They come with the first script, and not with the other features. */
const waysIn = import.meta.glob<{ default: Feature }>('../../modules/auth/**/feature.tsx', { eager: true })

const hasFilledDialog = () =>
  [...document.querySelectorAll<HTMLElement>('[role="dialog"][data-state="open"]')].some(hasTypedText)

/** Whoever has unsaved work asks before its window closes. */
const holdsWindow = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))

async function open(path: string): Promise<void> {
  const { t } = translations
  const question = {
    title: t('common:leaveTitle', 'Leave without saving?'),
    text: t('common:leaveText', 'Your changes on this page will be lost.'),
    action: t('common:leave', 'Leave'),
  }
  // Pages with unsaved work ask by themselves.
  if (hasFilledDialog() && !(await askToConfirm(question))) return
  const before = router.state.location
  await router.navigate(path)
  const { key, pathname } = router.state.location
  const isStillThere = pathname === before.pathname && pathname !== URL.parse(path, location.origin)?.pathname
  // A page that has just opened may still name its view in the address, which ends what leads away from it.
  if (isStillThere && key !== before.key) await router.navigate(path)
}

for (const { routes = [] } of [...features, ...Object.values(waysIn).map((file) => file.default)]) {
  for (const { path } of routes) appPages.roots.add(startOf(path))
}
// Their pages are fetched with the first of them.
for (const start of operatorStarts) appPages.roots.add(start)
appPages.open = (path) => void open(path)
// A phone has no second window for what is begun here.
appPages.isAtWork = () => !isNativeShell() && (hasFilledDialog() || holdsWindow())
installInAppLinkInterception()
