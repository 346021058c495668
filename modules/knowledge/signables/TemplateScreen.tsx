/*
 * Opens one template for editing, with the document on one side and the form on the other. The id
 * in the route loads the record; the form starts from it, and `before` remembers the stored values
 * the form was last matched with. What differs from `before` counts as an own change and decides
 * what a save writes. If the stored record changes meanwhile, its values are taken over and the
 * own changes laid on top. Sending waits until nothing is unsaved, while the switch is written at
 * once and apart from the form.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { BookOpenText, Power, Send } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { signingAddress } from '~/modules/knowledge/services/signingAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readSignable, withPlaces } from '~/packages/core/knowledge/signableDocument'
import { changesOf } from '~/shared/records/changesOf'
import { RecordView } from '~/shared/records/RecordView'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { PageHead } from '~/shared/ui/PageHead'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { FieldChip } from './FieldChip'
import { withSignatures } from './fields'
import { SendSignableDialog } from './SendSignableDialog'
import { SignableText } from './SignableText'
import { signingList, type SignableTemplate } from './signables'
import { templateQuery } from './signablesData'
import {
  TemplateDetails,
  TemplateFields,
  useTemplateForm,
  valuesOfTemplate,
  writtenTemplate,
  type TemplateValues,
} from './TemplateForm'
import { useSignables } from './useSignables'

/** A template: its text with the fields in it, and what each of them is. */
export function TemplateScreen() {
  const { t } = useTranslation('signables')
  const { id = '' } = useParams()
  // The key ties the state of `Opened` to the id: another template starts with a fresh form, while
  // newer data for the same one keeps what is being edited.
  return (
    <RecordView
      query={useQuery(templateQuery(id))}
      failed={t('templateFailed', 'This template could not be loaded')}
      missing={t('templateMissing', 'This template no longer exists, or you do not have access')}
      list={signingList}
    >
      {(found) => <Opened key={found.id} template={found} />}
    </RecordView>
  )
}

function Opened({ template }: { template: SignableTemplate }) {
  const { t } = useTranslation('signables')
  const { id, name, html_content: html, is_active: isOn, source_page_id: pageId } = template
  const { updateTemplate } = useSignables()
  const [isSending, setSending] = useState(false)
  const saved = valuesOfTemplate(template)
  // Own changes are measured against this and not against `saved`, which may already hold what a
  // colleague wrote.
  const [before, setBefore] = useState(saved)
  const form = useTemplateForm(saved)
  // Taken from the form and not from the record, so the text shows unsaved changes at once. A
  // field turned into a signature without a place in the text gets one at the end, just as a save
  // would write it.
  const { placeholders } = form.values
  // Sets state during render, which React allows for a component's own state and answers by
  // rendering again. By then `before` equals `saved`, so the condition is false and the repeats
  // end.
  if (Object.keys(changesOf(saved, before)).length > 0) {
    // What a colleague has saved meanwhile shows, but for what is being changed here.
    setBefore(saved)
    // `before` still has its old value here, as the new one arrives with the next render. Say it
    // held name A and 30 days, the form says B, and a colleague saved 60 days: the own change is
    // the name, so the form gets B and 60. Where both changed the same value, the own one stays;
    // the fields count as one value.
    form.change({ ...saved, ...changesOf(form.values, before) })
  }
  // Both sides are brought into the written shape first, so a blank typed after the name is no
  // change and does not bring up the save bar.
  const changesIn = (values: TemplateValues) => changesOf(writtenTemplate(values), writtenTemplate(before))
  const isChanged = Object.keys(changesIn(form.values)).length > 0
  const save = useMutation({
    mutationFn: (values: TemplateValues) => {
      const { placeholders: fields, ...others } = changesIn(values)
      // Only what changed is sent, so a colleague's other values are not overwritten. Changed
      // fields take the text along, with a place added for every signature that has none;
      // otherwise the stored text could lack a place to sign.
      return updateTemplate({
        id,
        ...others,
        ...(fields && { placeholders: fields, html_content: withSignatures(html, fields) }),
      })
    },
    // `sent` is what the save started with and `now` what the form holds when the answer comes. If
    // A was sent and AB typed since, that difference goes over the stored A and stays as an
    // unsaved change.
    onSuccess: (stored, sent) => form.change((now) => ({ ...valuesOfTemplate(stored), ...changesOf(now, sent) })),
    meta: { failureTitle: t('notSaved', 'The template could not be saved') },
  })
  const turn = useMutation({
    // Carries the switch alone, so unsaved changes in the form are not written with it.
    mutationFn: () => updateTemplate({ id, is_active: !isOn }),
    onSuccess: () =>
      showToast({
        title: isOn
          ? t('turnedOff', 'Switched off. What was sent can still be signed')
          : t('turnedOn', 'Switched on again'),
      }),
    meta: { failureTitle: t('notSaved', 'The template could not be saved') },
  })
  usePageTitle(name)
  return (
    <main className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      <PageHead
        hasLine
        title={name}
        path={<BackToList href={`${signingAddress}?view=templates`} />}
        beside={!isOn && <Tag>{t('off', 'Off')}</Tag>}
        actions={
          <>
            {isOn && (
              <Button variant="primary" icon={Send} disabled={isChanged} onClick={() => setSending(true)}>
                {t('send', 'Send')}
              </Button>
            )}
            <MoreMenu
              entries={[
                pageId !== null && {
                  label: t('openPage', 'Open the page'),
                  icon: BookOpenText,
                  href: `/knowledge/${pageId}`,
                },
                {
                  label: isOn ? t('turnOff', 'Switch off') : t('turnOn', 'Switch on'),
                  icon: Power,
                  onSelect: () => turn.mutate(),
                },
              ]}
            />
          </>
        }
      />
      <div className="flex min-h-0 flex-1 max-lg:flex-col max-lg:overflow-y-auto">
        <div className="min-w-0 flex-1 px-4 py-6 md:px-8 lg:overflow-y-auto">
          <article className="mx-auto max-w-170">
            <SignableText
              blocks={readSignable(withPlaces(withSignatures(html, placeholders)))}
              drawField={(key) => {
                // A key in the text that has no field is drawn as it is written, braces included.
                const field = placeholders.find((one) => one.key === key)
                return field ? <FieldChip field={field} /> : `{{${key}}}`
              }}
            />
          </article>
        </div>
        <aside
          aria-label={t('fields', 'Fields')}
          className="px-5 py-5 max-lg:border-t lg:w-panel lg:shrink-0 lg:overflow-y-auto lg:border-s"
        >
          <form
            noValidate
            onSubmit={(event) => {
              // Keeps the browser from submitting and reloading the page. `noValidate` leaves the
              // checking to the form, and the look at `isPending` stops a second save while one is
              // running.
              event.preventDefault()
              if (form.check() && !save.isPending) save.mutate(form.values)
            }}
          >
            <h2 className="mb-1 text-sm font-semibold">{t('fields', 'Fields')}</h2>
            <TemplateFields form={form} />
            <h2 className="mt-8 mb-3 text-sm font-semibold">{t('aboutTemplate', 'About this template')}</h2>
            <TemplateDetails form={form} />
            <SaveBar isChanged={isChanged} onDiscard={() => form.change(saved)} loading={save.isPending} />
          </form>
        </aside>
      </div>
      {isSending && <SendSignableDialog template={template} onClose={() => setSending(false)} />}
    </main>
  )
}
