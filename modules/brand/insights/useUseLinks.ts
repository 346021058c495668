import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { FileUse, TemplateUse } from './insights'

const editors: Partial<Record<string, string>> = {
  document: '/create/document-editor?template=',
  video: '/create/video-editor/editor?template=',
}

/** How things are called here, and where their names lead, as far as the reader may go there. */
export function useUseLinks() {
  const { t } = useTranslation('insights')
  const { canAccess } = useModuleAccess()
  const closed = t('closed', 'You do not have access')
  return {
    nameOfTemplate: ({ template_name }: Pick<TemplateUse, 'template_name'>) => template_name ?? closed,
    templateAddress({ template_id, template_name, project_type }: TemplateUse): string | undefined {
      if (!template_name || !project_type || !canAccess('create', 'view')) return undefined
      if (project_type === 'design')
        return `/create/templates?search=${encodeURIComponent(template_name)}&opened=${template_id}`
      const editor = editors[project_type]
      return editor && canAccess('create', 'contribute') ? editor + template_id : undefined
    },
    nameOfFile: ({ asset_name }: Pick<FileUse, 'asset_name'>) => asset_name ?? closed,
    fileAddress({ asset_id, asset_name, place, asset_class }: FileUse): string | undefined {
      if (place === 'files') return `/brand/dam/files/workspace?asset=${asset_id}`
      if (place === 'font') return `/brand/hub?section=fonts&font=${encodeURIComponent(asset_name ?? '')}`
      return place === 'brand' ? `/brand/hub?section=${asset_class}&asset=${asset_id}` : undefined
    },
  }
}
