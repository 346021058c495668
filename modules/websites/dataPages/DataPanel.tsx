import type { Component, Editor } from 'grapesjs'
import { Plus, Table2, X } from 'lucide-react'
import { Suspense, useContext, useState } from 'react'
import { TemplateRulesContext } from '~/modules/websites/permissions/useTemplateRules'
import { isKept } from '~/modules/websites/permissions/websitePermissions'
import { usePageEditor, useSelectedPart } from '~/shared/builder/pageEditor'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspacePlaceholders } from '~/shared/brand/usePlaceholders'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { fieldRow, Heading, OtherFields, useOtherFields } from './OtherFields'
import {
  type BrandField,
  brandPlaceholderFields,
  collectPlaceholders,
  detectPlaceholderCandidate,
  newKey,
  placeholderLabel,
} from './placeholders'

const DataPagesDialog = lazyPart(() => import('./DataPagesDialog').then((file) => file.DataPagesDialog))

const most = 30
const keyOf = (part: Component) => String(part.getAttributes()['data-ph'] ?? '')
const isPicture = (part: Component) => part.get('type') === 'image'
const isText = (part: Component) => part.is('text') || part.get('type') === 'link'

/** Texts of the page that seem to differ from one page to the next. */
function proposalsIn(builder: Editor) {
  const parts = (builder.getWrapper()?.find('h1, h2, h3, h4, p, a, span, div') ?? []).filter(
    (part) => isText(part) && !keyOf(part) && !part.closest('[data-ph], [data-products]'),
  )
  const found = parts.flatMap((part) => {
    const candidate = detectPlaceholderCandidate(part.getEl()?.textContent ?? '')
    return candidate ? [{ part, candidate }] : []
  })
  return found.slice(0, most)
}

/** The fields of a page: what is filled anew on each page that is made from a table. */
export function DataPanel() {
  const { t } = useTranslation('sites')
  const { pages } = usePageEditor()
  const { part } = useSelectedPart()
  const { currentWorkspace } = useCurrentWorkspace()
  const builder = useObservable(pages.builder)
  useObservable(pages.changes)
  const { placeholders } = useWorkspacePlaceholders(currentWorkspace?.id ?? '', 'text')
  const [isMerging, setMerging] = useState(false)
  const others = useOtherFields()
  const rules = useContext(TemplateRulesContext)
  if (!builder) return null
  const shown = pages.current.get()
  const ofPage = collectPlaceholders(builder).filter(({ pageId }) => pageId === shown)
  const fields = ofPage.map(({ component: one }) => ({
    part: one,
    key: keyOf(one),
    label: placeholderLabel(one, 32),
  }))
  const taken = [...fields, ...others].map(({ key }) => key)
  const mark = (one: Component, tag: string) => {
    one.addAttributes({ 'data-ph': newKey(tag, taken) })
    pages.changes.set(pages.changes.get() + 1)
  }
  const unmark = (one: Component) => {
    one.removeAttributes(['data-ph'])
    pages.changes.set(pages.changes.get() + 1)
  }
  const markChosen = () => {
    if (!part) return
    const found = detectPlaceholderCandidate(part.getEl()?.textContent ?? '')
    const isHeading = /^h\d$/i.test(String(part.get('tagName')))
    mark(part, isPicture(part) ? 'picture' : (found?.tag ?? (isHeading ? 'title' : 'text')))
  }
  const put = ({ tag, type, value }: Pick<BrandField, 'tag' | 'type' | 'value'>) => {
    if (!part || !value) return
    if (type === 'logo' && isPicture(part)) part.addAttributes({ src: resolveMediaSrc(value) || value })
    else if (type === 'brand-color') part.addStyle({ color: value })
    else if (isText(part)) part.components(escapeMarkup(value))
    else return
    part.addAttributes({ 'data-ph': tag })
    pages.changes.set(pages.changes.get() + 1)
  }
  const canMark = part && !part.is('wrapper') && (isPicture(part) || isText(part)) && !keyOf(part)
  const proposals = proposalsIn(builder)
  const known = brandPlaceholderFields(currentWorkspace)
    .map((one) => ({ ...one, name: t(one.label.key, one.label.english) }))
    .filter(({ value }) => value)
  return (
    <div className="grid min-h-0 flex-1 grid-cols-1 content-start gap-5 overflow-y-auto px-4 pb-4">
      <p className="text-sm text-muted-foreground">
        {t('data.panelText', 'Mark what differs from page to page. A table then makes one page for each of its rows.')}
      </p>
      <section className="grid gap-1.5">
        <Heading>{t('data.fields', 'Fields on this page')}</Heading>
        <ul className="-mx-2">
          {fields.map(({ part: one, key, label }) => (
            <li key={one.getId()} className="flex items-center">
              <button type="button" className={fieldRow} onClick={() => builder.select(one)}>
                <code className="shrink-0 font-mono text-2xs text-primary-text">{key}</code>
                <span className="min-w-0 flex-1 truncate text-muted-foreground">{label}</span>
              </button>
              <IconButton
                size="xs"
                icon={X}
                label={t('data.unmark', 'Remove the field {{key}}', { key })}
                disabled={rules?.keeps(key)}
                onClick={() => unmark(one)}
              />
            </li>
          ))}
        </ul>
        {fields.length === 0 && <p className="text-sm">{t('data.noFields', 'None yet')}</p>}
        <div>
          <Button size="sm" icon={Plus} disabled={!canMark} onClick={markChosen}>
            {t('data.mark', 'Mark the selected part')}
          </Button>
        </div>
      </section>
      <OtherFields fields={others} />
      <Button variant="primary" icon={Table2} disabled={fields.length === 0} onClick={() => setMerging(true)}>
        {t('data.open', 'Make pages from a table')}
      </Button>
      {proposals.length > 0 && (
        <section className="grid gap-1.5">
          <Heading>{t('data.proposed', 'Proposed')}</Heading>
          <ul className="-mx-2">
            {proposals.map(({ part: one, candidate }) => (
              <li key={one.getId()}>
                <button type="button" className={fieldRow} onClick={() => mark(one, candidate.tag)}>
                  <Plus size={14} aria-hidden className="shrink-0 text-muted-foreground" />
                  <span className="min-w-0 flex-1 truncate">{candidate.detectedValue}</span>
                  <code className="font-mono text-2xs text-muted-foreground">{candidate.tag}</code>
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
      {known.length + placeholders.length > 0 && (
        <section className="grid gap-1.5">
          <Heading>{t('data.brand', 'What your brand knows')}</Heading>
          <p className="text-xs text-muted-foreground">{t('data.brandText', 'Added to the selected part.')}</p>
          <ul className="-mx-2">
            {known.map((one) => (
              <li key={one.tag}>
                <button
                  type="button"
                  disabled={!part}
                  className={`${fieldRow} disabled:opacity-50`}
                  onClick={() => put(one)}
                >
                  <span className="shrink-0">{one.name}</span>
                  <span className="min-w-0 flex-1 truncate text-end text-xs text-muted-foreground">
                    {one.type === 'logo' ? '' : one.value}
                  </span>
                </button>
              </li>
            ))}
            {placeholders.map(({ id, name }) => (
              <li key={id}>
                <button
                  type="button"
                  disabled={!canMark}
                  className={`${fieldRow} disabled:opacity-50`}
                  onClick={() => part && mark(part, name)}
                >
                  {name}
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
      <Suspense>
        {isMerging && (
          <DataPagesDialog
            fields={fields.filter(
              ({ key, part: one }, at) => taken.indexOf(key) === at && !(rules && isKept(one, rules.resolver)),
            )}
            refuse={rules?.refuse}
            onClose={() => setMerging(false)}
          />
        )}
      </Suspense>
    </div>
  )
}
