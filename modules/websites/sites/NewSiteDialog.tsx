/*
 * Collects template, brand, name, address and description for a website, creates it and opens it
 * in the editor. Name, address and description follow the company's data until somebody types,
 * which is why their states start as undefined. Submitting checks the name and the address; the
 * mutation then asks for the address again, reads the template's fields and hands everything to
 * createSite. Its progress replaces the form with the generating view, and a failure brings the
 * form back with what was entered.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { FillField } from '~/modules/brand/services/templateFields/form/FillField'
import { useBusinessFacts } from '~/modules/knowledge/services/profile/useBusinessFacts'
import { AddressField } from '~/modules/websites/publishing/AddressField'
import { addressFrom, useAddress } from '~/modules/websites/publishing/useAddress'
import { websiteTemplatesQuery } from '~/modules/websites/templates/websiteTemplatesData'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { NewRecordProps } from '~/shared/nav/feature'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { Textarea } from '~/shared/ui/Textarea'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { BrandChoice } from './BrandChoice'
import { createSite } from './createSite'
import { type Generating, GeneratingSite } from './GeneratingSite'
import { TemplateChoice } from './TemplateChoice'
import { useSiteBrand } from './useSiteBrand'
import { useSiteFields } from './useSiteFields'
import { usePlatformAiAgent } from './usePlatformAiAgent'

/** A website by kind of business, name and address. Described in a few sentences, AI writes its texts. */
export function NewSiteDialog({ onClose }: Pick<NewRecordProps, 'onClose'>) {
  const { t } = useTranslation('sites')
  useTextsReady('website')
  const [params] = useSearchParams()
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const brand = useSiteBrand()
  const { company } = brand
  const templates = useQuery(websiteTemplatesQuery(workspaceId))
  const { data: hasAI } = useQuery(aiProviderQuery)
  const { data: agent } = usePlatformAiAgent('website-writer')
  // Made once for as long as the dialog is open, so the address check, the creation and a second
  // attempt after a failure all speak of the same site.
  const [id] = useState(() => crypto.randomUUID())
  const [kind, setKind] = useState('all')
  // Undefined means that nothing was chosen yet, neither here nor by the link that opened the
  // dialog.
  const [chosen, setChosen] = useState(params.get('template') ?? undefined)
  // It begins with what the company has said of itself.
  const [typedName, setName] = useState<string>()
  // A cleared field holds an empty string, not undefined, so it stays empty instead of jumping
  // back to the company's name.
  const name = typedName ?? company.name
  const [typed, setTyped] = useState<string>()
  const { business = '' } = useBusinessFacts()
  const [typedAbout, setAbout] = useState<string>()
  // The known facts are about the user's own company, so another brand starts with an empty
  // description. The cut at 2000 characters matches the limit of the text field.
  const about = typedAbout ?? (brand.isOther ? '' : business.slice(0, 2000))
  const [isTried, setTried] = useState(false)
  const [step, setStep] = useState<Generating>()
  // The address changes along with the name until it is typed by hand; from then on the name no
  // longer touches it, even if the address is cleared.
  const subdomain = typed ?? addressFrom(name)
  const address = useAddress(subdomain, workspaceId, id)
  // Empty while the templates load, which leaves the template undefined; the create button stays
  // disabled for that time.
  const all = templates.data ?? []
  // Without a choice the first landing template is taken. A choice may be a slug, as the picker
  // gives it, or an id; one that matches neither gives no template rather than the landing one.
  const template =
    chosen === undefined
      ? all.find(({ category }) => category === 'landing')
      : all.find(({ id: own, slug }) => slug === chosen || own === chosen)
  const siteFields = useSiteFields(template, workspaceId)
  const create = useMutation({
    mutationFn: async () => {
      // The answer on the form may be outdated by now, so it is asked for again right before
      // creating. Returning undefined ends the attempt without an error, and the form stays open.
      if (!(await address.isToBeHad())) return undefined
      // Read before createSite starts, because the generating view takes the place of these fields
      // with the first progress report.
      const fill = await siteFields.read()
      const site = { id, workspaceId, name: name.trim(), subdomain, template, templates: all, company, agent, fill }
      return createSite({ ...site, about: about.trim() }, setStep)
    },
    meta: { failureTitle: t('new.failed', 'The website could not be created') },
    onSuccess: (projectId) => {
      // An address that could not be had counts as a success for the mutation, so it has to be
      // sorted out here, before anything closes or navigates.
      if (!projectId) return
      void queryClient.invalidateQueries({ queryKey: ['websites'] })
      // It may have been opened over any page.
      onClose()
      showToast({
        title: t('studio:autoCreateCollectionDialog.openingWebsiteEditor', 'Website created — opening editor…'),
      })
      void navigate(`/create/website-editor?design=${projectId}`)
    },
    onError: () => {
      // As long as a step is set, the generating view covers the form and nobody could correct the
      // entries.
      setStep(undefined)
      // Somebody may have taken the address while the texts were written.
      void queryClient.invalidateQueries({ queryKey: ['website-address'] })
    },
  })
  const submit = () => {
    // Set before the checks, so that the fields show what is missing even when nothing is sent. A
    // name of two spaces trims to nothing: the name field then reports its problem and no creation
    // starts.
    setTried(true)
    if (name.trim() && subdomain && !address.problem) create.mutate()
  }
  // Picking a kind also selects its first template, so that the selection is among those of that
  // kind. For all kinds, or a kind without templates, the earlier choice stays.
  const chooseKind = (next: string) => {
    setKind(next)
    const first = next === 'all' ? undefined : all.find(({ subcategory }) => subcategory === next)
    if (first) setChosen(first.slug)
  }
  return (
    <Dialog
      size="xl"
      title={t('new.title', 'New Website')}
      onClose={onClose}
      action={{
        label: t('new.create', 'Create website'),
        onClick: submit,
        loading: create.isPending,
        // Whoever is quicker than the templates would get an empty page.
        disabled: templates.isPending,
      }}
    >
      {step ? (
        <GeneratingSite {...step} />
      ) : (
        <div className="grid grid-cols-[minmax(0,1fr)] gap-6 md:min-h-[min(30rem,60dvh)] md:grid-cols-[320px_minmax(0,1fr)]">
          <div className="grid content-start gap-4">
            <TextField
              label={t('new.name', 'Name')}
              required
              maxLength={80}
              value={name}
              onChange={setName}
              problem={isTried && !name.trim() ? t('new.nameless', 'Enter a name') : undefined}
            />
            <AddressField
              value={subdomain}
              onChange={setTyped}
              answer={address}
              missing={isTried && name.trim() && !subdomain ? t('new.noAddress', 'Enter an address') : undefined}
            />
            <BrandChoice {...brand} />
            <Textarea
              label={t('new.about', 'What does your business do?')}
              rows={4}
              maxLength={2000}
              placeholder={t('new.aboutHint', 'We throw and glaze tableware in Oslo, for homes and restaurants…')}
              value={about}
              onChange={setAbout}
              help={
                hasAI === false
                  ? t(
                      'new.noAI',
                      'AI is not available here yet, so the texts are those of the template, with your own brand.',
                    )
                  : t('new.aboutHelp', 'AI then writes the texts. Leave it empty to keep those of the template.')
              }
            />
            {siteFields.fields.map((field) => (
              <FillField
                key={`${template?.id} ${field.key}`}
                {...siteFields.stateOf(field)}
                onChange={(value, picture) => siteFields.change(field.key, value, picture)}
                onFocus={() => undefined}
              />
            ))}
          </div>
          <QueryView
            query={templates}
            size="panel"
            errorTitle={t('new.noTemplates', 'The templates could not be loaded')}
          >
            {(found) => (
              <TemplateChoice
                templates={found}
                kind={kind}
                onKind={chooseKind}
                value={template?.slug ?? chosen ?? ''}
                onChange={setChosen}
              />
            )}
          </QueryView>
        </div>
      )}
    </Dialog>
  )
}
