import { createRoot } from 'react-dom/client'
import { installDomMutationGuards } from '~/packages/core/boot/domMutationGuards'
import { trackLastUserAction } from '~/packages/core/errors/lastAction'
import { followIdentity } from '~/packages/core/identity/followIdentity'
import { templatePreviewOf } from '~/packages/core/hosts/templatePreview'
import { followLanguage } from '~/packages/core/languages/followLanguage'
import { keepWordKeys } from '~/packages/core/languages/keepWordKeys'
import { watchUncaughtFailures } from '~/shared/notices/watchUncaughtFailures'
import { Application } from './Application'
import { RootErrorBoundary } from './RootErrorBoundary'
import { firstPage } from './router'
import './styles.css'

installDomMutationGuards()
followIdentity()
trackLastUserAction()
keepWordKeys()
watchUncaughtFailures()

// Our own server leads there already; other hosts only know files.
const preview = templatePreviewOf(location.href)
if (preview) location.replace(preview)

void Promise.all([followLanguage(), firstPage]).then(() =>
  createRoot(document.getElementById('root')!).render(
    <RootErrorBoundary>
      <Application />
    </RootErrorBoundary>,
  ),
)
