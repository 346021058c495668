/*
 * Lets the user choose a site, a checklist and, unless members inspect themselves, a person, and
 * writes one inspection row from the choices. The form holds the choices; starting checks them,
 * builds a title from the names found in the two queries and saves the row under an id made
 * beforehand. After a successful save the dialog closes, and the user is taken to the inspection
 * if it is their own to carry out. A workspace without sites or checklists gets a hint and a
 * disabled button.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { ownSafetyAddress } from '~/modules/people/safety/safety'
import { sitesQuery, templatesQuery } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'

type Props = {
  siteId?: string
  /** Members inspect themselves. */
  isOwn?: boolean
  onClose: () => void
}

/** Begins to inspect a site by a checklist, or asks a colleague to. */
export function StartInspection({ siteId = '', isOwn, onClose }: Props) {
  const { t } = useTranslation('safety')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const people = useWorkspacePeople()
  const { data: sites = [], isSuccess: areSitesKnown } = useQuery(sitesQuery(workspaceId))
  const { data: templates = [], isSuccess: areTemplatesKnown } = useQuery(templatesQuery(workspaceId))
  const { save } = useRows('plotvex_inspections')
  // The initializer runs once while the dialog is mounted, so a second try after a failed save
  // sends the same id, and toIt can build the address without reading the saved row.
  const [id] = useState(() => crypto.randomUUID())
  // A check gives false for a filled field and the message for an empty one. The person isn't
  // checked but starts as the current user, and isOwn leaves it so by hiding the picker.
  const form = useForm({ site: siteId, template: '', person: userId as string | null }, ({ site, template }) => ({
    site: !site && t('inspection.noSite', 'Choose a site'),
    template: !template && t('inspection.noChecklist', 'Choose a checklist'),
  }))
  const { values, field } = form
  const start = () => {
    if (!form.check()) return
    // An id that is missing from the loaded list gives undefined, which the filter drops from the
    // title, so one name then stands without a separator.
    const site = sites.find((one) => one.id === values.site)?.name
    const template = templates.find((one) => one.id === values.template)?.name
    const row = {
      id,
      title: [site, template].filter(Boolean).join(comma()),
      site_id: values.site,
      template_id: values.template,
      conducted_by: values.person,
    }
    // Runs after the row is saved. When a colleague was chosen, the user stays where they are.
    const toIt = () => {
      onClose()
      if (values.person === userId) void navigate(`${ownSafetyAddress}/inspect/${id}`)
    }
    save.mutate({ row }, { onSuccess: toIt })
  }
  // Both lists default to empty, so without the success flags a hint would flash while they load.
  // With neither sites nor checklists, the site hint comes first. The value undefined keeps the
  // button enabled.
  const lacking =
    areSitesKnown && sites.length === 0
      ? t('inspection.needsSite', 'Add the place where people work first, under Site safety › Sites.')
      : areTemplatesKnown && templates.length === 0
        ? t('inspection.needsChecklist', 'Write a checklist first, under Site safety › Inspections.')
        : undefined
  return (
    <Dialog
      title={t('inspection.start', 'Start an inspection')}
      text={lacking}
      onClose={onClose}
      action={{
        label: t('inspection.begin', 'Start'),
        loading: save.isPending,
        disabled: lacking !== undefined,
        onClick: start,
      }}
    >
      <div className="grid gap-4">
        <Select
          {...field('site')}
          label={t('site.one', 'Site')}
          placeholder={t('inspection.noSite', 'Choose a site')}
          options={sites.map((one) => ({ value: one.id, label: one.name }))}
        />
        <Select
          {...field('template')}
          label={t('checklist.one', 'Checklist')}
          placeholder={t('inspection.noChecklist', 'Choose a checklist')}
          options={templates.map((one) => ({ value: one.id, label: one.name }))}
        />
        {!isOwn && <PersonPicker {...field('person')} label={t('inspection.by', 'Carried out by')} people={people} />}
      </div>
    </Dialog>
  )
}
