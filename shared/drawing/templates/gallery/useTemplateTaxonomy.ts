import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePreviewGroupIds } from '~/packages/core/people/useUserGroups'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { templateTaxonomyQuery } from '~/shared/drawing/templates/templateTaxonomy'

/** The categories and collections of the open workspace, as the person finds them. */
export function useTemplateTaxonomy(isWanted = true) {
  const { i18n } = useTranslation('templates')
  const workspaceId = useWorkspaceId()
  const query = templateTaxonomyQuery(workspaceId, i18n.language, usePreviewGroupIds())
  return useQuery({ ...query, enabled: isWanted && workspaceId !== '' })
}
