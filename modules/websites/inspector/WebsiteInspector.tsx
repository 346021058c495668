/*
 * Puts together the side panel for the selected part, or for the whole site when nothing is
 * selected. The selection decides which sections stand under the two tabs, and the rules of the
 * template take away the look and settings of a part that must stay as it is. The same rules go
 * into the code dialog as `refuse`, so markup written by hand is measured against them too.
 */
import { Code } from 'lucide-react'
import { Suspense, useState } from 'react'
import { GlobalStylesPanel } from '~/shared/builder/inspector/GlobalStylesPanel'
import { InspectorTabs, useInspectorTab } from '~/shared/builder/inspector/InspectorTabs'
import { LookPanel } from '~/shared/builder/inspector/LookPanel'
import { SettingsPanel } from '~/shared/builder/inspector/SettingsPanel'
import { useSelectedPart } from '~/shared/builder/pageEditor'
import { PartNotice } from '~/modules/websites/permissions/PartNotice'
import type { TemplateRules } from '~/modules/websites/permissions/useTemplateRules'
import { FormSection } from '~/modules/websites/forms/FormSection'
import { ProductsSection } from '~/modules/websites/shop/ProductsSection'
import { isKept } from '~/modules/websites/permissions/websitePermissions'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { SeoFields } from './SeoFields'

/**
 * Loaded when the dialog is first rendered, so opening the inspector does not wait for the code
 * editor.
 */
const CodeDialog = lazyPart(() => import('~/shared/builder/writing/CodeDialog').then((file) => file.CodeDialog))

/** Of the chosen part; without one, of the site. */
export function WebsiteInspector({ rules }: { rules: TemplateRules }) {
  const { t } = useTranslation('website')
  const { part } = useSelectedPart()
  const [tab, setTab] = useInspectorTab(part)
  const [isCode, setCode] = useState(false)
  // `isKept` answers false without a part, so the look tab then shows both the look and the global
  // styles. For a kept part `LookPanel` and `SettingsPanel` go, while the products, the form and
  // the code button remain. `Suspense` wraps the dialog alone, which keeps the tabs in view while
  // its code loads.
  return (
    <>
      <PartNotice rules={rules} />
      <InspectorTabs tab={tab} onTab={setTab} />
      {tab === 'look' && (
        <>
          {!isKept(part, rules.resolver) && <LookPanel />}
          {!part && <GlobalStylesPanel />}
          {!part && (
            <p className="px-4 py-4 text-sm text-muted-foreground">
              {t('inspector.hint', 'Select a part of the page to change how it looks')}
            </p>
          )}
        </>
      )}
      {tab === 'settings' && (
        <>
          {part ? !isKept(part, rules.resolver) && <SettingsPanel /> : <SeoFields />}
          {part && <ProductsSection />}
          {part && <FormSection />}
          <div className="px-4 py-4">
            <Button size="sm" icon={Code} onClick={() => setCode(true)}>
              {t('builder:code.edit', 'Edit HTML code')}
            </Button>
          </div>
        </>
      )}
      <Suspense>
        {isCode && (
          <CodeDialog
            refuse={rules.refuse}
            instead={t(
              'sites:codeNoScripts',
              'Pages of websites run no scripts, so this one is left out. For a chat with visitors switch on “Chat” on the page of the website.',
            )}
            onClose={() => setCode(false)}
          />
        )}
      </Suspense>
    </>
  )
}
