import { ExternalLink } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { CopyField } from '~/shared/sharing/CopyField'
import { IconLink } from '~/shared/ui/IconLink'
import { buildEmbedScript, buildEmbedSnippet, formStateOf, publicFormAddress } from '~/modules/support/forms/forms'
import { formQuery } from '~/modules/support/forms/formsData'
import { CodeToCopy } from '~/shared/sharing/CodeToCopy'
import { useFormEditor } from './formEditor'

/** Where a published form stands, and how it comes to other websites. */
export function FormSharePanel() {
  const { t } = useTranslation('forms')
  const editor = useFormEditor()
  const { name, styling } = useObservable(editor.content)
  const { data: form } = useQuery(formQuery(editor.id))
  const slug = form?.slug
  if (!form || !slug || formStateOf(form) !== 'published') {
    return (
      <p className="px-4 text-sm text-muted-foreground">
        {t('publishFirst', 'Publish the form. Then it has an address, and you can put it on your website.')}
      </p>
    )
  }
  const address = publicFormAddress(slug)
  return (
    <div className="grid min-h-0 content-start gap-6 overflow-y-auto px-4 pb-4">
      <section className="grid gap-2">
        <h3 className="flex items-center justify-between text-sm font-medium">
          {t('address', 'Address')}
          <IconLink isBeside size="sm" icon={ExternalLink} label={t('open', 'Open the form')} href={address} />
        </h3>
        <CopyField label={t('address', 'Address')} value={address} />
      </section>
      <CodeToCopy
        title={t('snippet', 'On your website')}
        help={t('snippetHelp', 'Paste this where the form should appear')}
        code={buildEmbedSnippet({ name, slug, styling })}
      />
      <CodeToCopy
        title={t('script', 'With a script tag')}
        help={t('scriptHelp', 'For websites that take scripts but no frames. It is shorter, too')}
        code={buildEmbedScript(slug)}
      />
    </div>
  )
}
