/*
 * Edits what searches and shared links show of the whole site, kept in facts.seo of the website
 * content. The panel holds no state of its own: it is redrawn when the observable content changes,
 * and each edit goes through set to website.change. The inputs are wired by setting name through
 * field; only the switch for search engines calls set directly.
 */
import type { SeoSettings } from '~/modules/websites/content/website'
import { useWebsite } from '~/modules/websites/screen/websiteEditor'
import { PanelSection } from '~/shared/builder/inspector/fields'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { languageName } from '~/packages/core/languages/languageName'
import { availableLanguages } from '~/packages/core/languages/loadLanguage'
import { text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { SeoPicture } from './SeoPicture'

/**
 * Goes with each change made in this panel, whichever setting it concerns.
 */
const label = text('website:seo.changed', 'Settings changed')

/** What searches and shared links show of the site. */
export function SeoFields() {
  const { t } = useTranslation('website')
  const website = useWebsite()
  const { isReadOnly } = usePageEditor()
  const { facts } = useObservable(website.content)
  const { seo } = facts
  const set = (field: keyof SeoSettings, value: string) => {
    // Read at the moment of the edit and not taken from the last render, so two edits before a
    // redraw do not undo each other.
    const now = website.content.get()
    // An emptied input removes the setting instead of storing "": clearing the title gives
    // pageTitle undefined and leaves the other settings alone.
    const next = { ...now.facts.seo, [field]: value || undefined }
    // Every level on the way to seo is copied, so the content read above stays unaltered. goesOn
    // carries the name of the setting, which tells an edit of the title from one of the
    // description.
    website.change(label, { ...now, facts: { ...now.facts, seo: next } }, { goesOn: field })
  }
  // An unset setting reads as "", since the inputs need a string. For the language this is the
  // value of "As first published", so choosing that option removes the setting again.
  const field = (name: keyof SeoSettings) => ({
    size: 'sm' as const,
    value: seo[name] ?? '',
    onChange: (value: string) => set(name, value),
    disabled: isReadOnly,
  })
  // The switch counts as on for any robots value that contains noindex, so a plain "noindex" shows
  // as on too. Turning it off clears the whole value. The shared title shows the page title as its
  // placeholder while it has none of its own.
  return (
    <>
      <PanelSection title={t('seo.visitors', 'For visitors')}>
        <Select
          label={t('seo.language', 'Language')}
          help={t('seo.languageHelp', 'The shop, the forms and the emails of this website speak it, too.')}
          options={[
            { value: '', label: t('seo.firstLanguage', 'As first published') },
            ...['en', ...availableLanguages()].map((code) => ({ value: code, label: languageName(code) })),
          ]}
          {...field('language')}
        />
      </PanelSection>
      <PanelSection title={t('seo.search', 'In search results')}>
        <TextField label={t('seo.title', 'Title')} maxLength={120} {...field('pageTitle')} />
        <Textarea label={t('seo.description', 'Description')} rows={3} maxLength={320} {...field('metaDescription')} />
        <TextField
          label={t('seo.address', 'Main address')}
          placeholder="https://"
          help={t('seo.addressHelp', 'Where the site is found under several addresses')}
          {...field('canonicalUrl')}
        />
        <Switch
          label={t('seo.hidden', 'Hide from search engines')}
          value={(seo.robots ?? '').includes('noindex')}
          disabled={isReadOnly}
          onChange={(isHidden) => set('robots', isHidden ? 'noindex, nofollow' : '')}
        />
      </PanelSection>
      <PanelSection title={t('seo.shared', 'In shared links')}>
        <TextField label={t('seo.title', 'Title')} placeholder={seo.pageTitle} maxLength={120} {...field('ogTitle')} />
        <Textarea label={t('seo.description', 'Description')} rows={3} maxLength={320} {...field('ogDescription')} />
        <SeoPicture label={t('seo.picture', 'Image')} {...field('ogImage')} />
        <SeoPicture label={t('seo.icon', 'Icon')} {...field('favicon')} />
      </PanelSection>
    </>
  )
}
