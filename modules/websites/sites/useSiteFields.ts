/*
 * Works out which fields the markup of a template asks for, and keeps what a person enters on top
 * of what is known already. Markup and permissions load first, the fields follow from both, and
 * the known values from the fields. A form draws each field from `stateOf` and reports entries
 * through `change`; `read` comes at the end and gives the values for the page. For display a
 * signed address of a picture is enough, whereas `read` passes it through `lastingPicture`.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { knownValues } from '~/modules/brand/services/templateFields/autoFill'
import { buildFillValues } from '~/modules/brand/services/templateFields/fillValues'
import type { ChosenPicture } from '~/modules/brand/services/templateFields/form/PictureChoice'
import { useKnownSources } from '~/modules/brand/services/templateFields/form/useKnownSources'
import { defaultLooksLikePlaceholder } from '~/modules/brand/services/templateFields/listingValues'
import type {
  FieldValues,
  TemplateField,
  TemplateFillValues,
} from '~/modules/brand/services/templateFields/templateField'
import { useWebsiteTemplatePermissions } from '~/modules/websites/permissions/websitePermissionsData'
import { applyTemplatePermissionSettings, collectWebsiteFields } from '~/modules/websites/templates/websiteFields'
import type { WebsiteTemplate } from '~/modules/websites/templates/websiteTemplates'
import { loadWebsiteTemplateHtml } from '~/modules/websites/templates/websiteTemplatesData'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { lastingPicture } from '~/shared/builder/pictures'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useForm } from '~/shared/records/useForm'

/**
 * One shared array, so that the fields keep their identity while there are none.
 */
const none: TemplateField[] = []

/** What the first page of a template asks for, with what is known of the person and the brand. */
export function useSiteFields(template: WebsiteTemplate | undefined, workspaceId: string) {
  const { values: typed, change: type } = useForm<FieldValues>({})
  const { values: pictures, change: keepPicture } = useForm<{ [value: string]: ChosenPicture | undefined }>({})
  const { permissions, isLoading } = useWebsiteTemplatePermissions(template?.hasRules ? template.id : null)
  const { data: markup } = useQuery({
    queryKey: ['website-templates', workspaceId, 'markup', template?.id, template?.name],
    // The assertion holds because `enabled` keeps the query waiting until there is a template.
    queryFn: () => loadWebsiteTemplateHtml(template!),
    enabled: template !== undefined,
    staleTime: 300_000,
  })
  const { sources } = useKnownSources(true)
  // Waits for the permissions as well, or fields would appear first without their settings.
  const fields = useMemo(
    () => (markup && !isLoading ? applyTemplatePermissionSettings(collectWebsiteFields(markup), permissions) : none),
    [markup, permissions, isLoading],
  )
  const known = knownValues(fields, sources)
  // `??` passes over null and undefined only: a field that somebody emptied stays '' and does not
  // fall back to what is known.
  const valueOf = ({ key, defaultValue }: TemplateField): string => {
    const value = typed[key] ?? known[key] ?? defaultValue
    return typeof value === 'string' ? value : ''
  }
  // Only pictures that `resolveMediaSrc` cannot turn into an address need a signed one.
  const keys = fields.flatMap((field) => {
    const value = field.type === 'image' ? valueOf(field) : ''
    return value && !resolveMediaSrc(value) ? value : []
  })
  const { urls } = useBatchSignedUrls(keys)
  return {
    fields,
    stateOf: (field: TemplateField) => {
      const value = valueOf(field)
      return {
        field,
        value,
        isOwn: typed[field.key] !== undefined,
        src: field.type === 'image' ? resolveMediaSrc(value) || urls[value] : undefined,
        picture: pictures[value],
        isKept: false,
        isNeeded: field.type === 'text' && defaultLooksLikePlaceholder(field),
        isMissed: false,
      }
    },
    change(key: string, value: string | undefined, picture?: ChosenPicture) {
      type({ [key]: value })
      // Filed under the value, not the key of the field, so the details of one picture are not
      // shown for the next one chosen there.
      if (value && picture) keepPicture({ [value]: picture })
    },
    /** The same for the page. Its visitors have to see the pictures for as long as it is there. */
    async read(): Promise<TemplateFillValues> {
      const values: FieldValues = { ...known, ...typed }
      // Texts and empty pictures stay as they are. A picture for which no address is found loses
      // its value, so its bare key does not reach the page.
      for (const { key, type } of fields) {
        const value = values[key]
        if (type !== 'image' || typeof value !== 'string' || !value) continue
        // oxlint-disable-next-line no-await-in-loop -- there are few of them
        const address = resolveMediaSrc(value) || (await signedUrlsOf([value])).urls[value]
        // oxlint-disable-next-line no-await-in-loop
        values[key] = address && (await lastingPicture(address, pictures[value]?.name ?? key, workspaceId))
      }
      return buildFillValues(fields, values)
    },
  }
}
