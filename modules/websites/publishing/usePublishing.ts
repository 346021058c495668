import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useCompany } from '~/shared/builder/useCompany'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { translations } from '~/packages/core/translations'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { changeRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { addressOfSite, iconAddress, publishSite, siteOfProjectQuery, unpublishSite } from './sitesData'

export type PublishedProject = { id: string; name: string }

/** Puts the website of a project online, and takes it down again. */
export function usePublishing({ id, name }: PublishedProject, save?: () => Promise<unknown>) {
  const { t } = useTranslation('sharing')
  const { currentWorkspace } = useCurrentWorkspace()
  const workspaceId = currentWorkspace?.id ?? ''
  const company = useCompany()
  const queryClient = useQueryClient()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['websites'] })
  const query = useQuery(siteOfProjectQuery(id))
  const site = query.data

  const publishDesignLink = useMutation({
    mutationFn: async (address: string) => {
      if ((await save?.()) === false)
        throw new Error(t('sharePublish.notSaved', 'Your last changes could not be saved'))
      let siteId = site?.id
      if (site?.subdomain && address !== site.subdomain) await changeRow('websites', site.id, { subdomain: address })
      if (!site?.subdomain) {
        const { data } = await backendClient
          .rpc('create_website', {
            p_id: siteId ?? crypto.randomUUID(),
            p_workspace_id: workspaceId,
            p_name: name,
            p_subdomain: address,
            p_design_id: id,
          })
          .throwOnError()
        siteId = data.id
      }
      await publishSite({
        siteId: siteId ?? '',
        projectId: id,
        publication: crypto.randomUUID(),
        // It keeps its language, whoever publishes it next.
        language: jsonText(jsonObject(site?.settings).language) || translations.language.replace(/-u-.*/, ''),
        icon: iconAddress(company.icon || company.logo),
      })
      return addressOfSite(address, currentWorkspace)
    },
    meta: { tellsFailure: true },
    onSuccess: () =>
      showToast({
        title: t('sharePublish.websitePublished', 'Website published!'),
        text: t('sharePublish.linkReady', 'Your link is ready to share.'),
      }),
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('sharePublish.publishFailed', 'Publish failed'),
        text: reasonOf(error) || t('sharePublish.unknownError', 'Unknown error'),
      }),
    onSettled: refresh,
  })
  const unpublishDesignLink = useMutation({
    mutationFn: async () => unpublishSite(site?.id ?? ''),
    meta: { tellsFailure: true },
    onSuccess: (isDown) => isDown && showToast({ title: t('sharePublish.websiteUnpublished', 'Website unpublished') }),
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('sharePublish.unpublishFailed', 'Unpublish failed'),
        text: reasonOf(error) || t('sharePublish.unknownError', 'Unknown error'),
      }),
    onSettled: refresh,
  })
  return {
    query,
    site,
    workspaceId,
    link: site?.publication && site.subdomain ? addressOfSite(site.subdomain, currentWorkspace) : undefined,
    plainLink: (subdomain: string) => addressOfSite(subdomain, currentWorkspace).replace(/^https?:\/\/|\/$/g, ''),
    publishDesignLink,
    unpublishDesignLink,
  }
}
