import { createRoot } from 'react-dom/client'
import { installDomMutationGuards } from '~/packages/core/boot/domMutationGuards'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { followLanguage } from '~/packages/core/languages/followLanguage'
import type { VisitorPage } from '~/shared/nav/visitorPage'
import { RootErrorBoundary } from '~/app/src/RootErrorBoundary'
import { VisitorApplication } from './VisitorApplication'
import '~/app/src/styles.css'

const unknownLink: VisitorPage['screen'] = () => import('./UnknownLink').then((file) => file.UnknownLink)
const files = import.meta.glob<{ default: VisitorPage }>('../../../modules/**/visitors.tsx', { eager: true })

installDomMutationGuards()

async function start() {
  const page = Object.values(files)
    .map((file) => file.default)
    // Where its end is typed on the page itself, the address is given without the last slash.
    .find(({ address }) => `${location.pathname}/`.startsWith(address))
  const [Screen] = await Promise.all([
    loadWithRetry(page?.screen ?? unknownLink),
    followLanguage(['common', ...(page ? [page.namespace] : [])]),
  ])
  // Some programs end a link that they pass on with a slash.
  const [token = ''] = location.pathname.slice(page?.address.length).split('/')
  createRoot(document.getElementById('root')!).render(
    <RootErrorBoundary>
      <VisitorApplication>
        <Screen token={token} />
      </VisitorApplication>
    </RootErrorBoundary>,
  )
}

void start()
