import { useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { useOnceReady } from '~/modules/create/services/access/useOnceReady'
import { useWorkspaceOfDesign } from '~/modules/create/services/access/useWorkspaceOfDesign'
import { asProjectKind } from '~/shared/editor/projects/projectKinds'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { leadingColors, useBrandSwatches } from '~/shared/brand/brandColors'
import { blankPage } from '~/shared/drawing/page/blankPage'
import { isEndlessKind } from '~/shared/drawing/stored/pagesOf'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { DesignEditor } from './DesignEditor'
import { newDesignFor, propertyIn } from './newDesign'
import { titlePage } from './titlePage'

/** A new design of the kind that the address asks for. It is stored with the first change. */
export function BegunDesign({ id }: { id: string }) {
  const { t } = useTranslation('projects')
  const [search] = useSearchParams()
  const workspaceId = useWorkspaceId()
  const areNamesHere = useTextsReady('projects')
  const hasTexts = useTextsReady('editor') && areNamesHere
  const { data: brand, isLoading: areFontsComing } = useBrandFonts(workspaceId)
  const { data: swatches, isLoading: areColorsComing } = useBrandSwatches(workspaceId)
  const isWorkspaceOpen = useWorkspaceOfDesign(search.get('wsid') ?? workspaceId)
  const isReady = useOnceReady(isWorkspaceOpen && hasTexts && !areFontsComing && !areColorsComing)
  if (!isReady) return <OpeningEditor />
  const begin = () => {
    const { name, product_mode, size, designMetadata } = newDesignFor(search)
    const blank = blankPage(size, t('editor:pages.numbered', 'Page {{number}}', { number: 1 }))
    const page =
      product_mode === 'presentation'
        ? titlePage(blank, { color: leadingColors(swatches)[0]?.value, fonts: brand?.roles })
        : { ...(isEndlessKind(product_mode) && { isEndless: true }), ...blank }
    const project = {
      ...projectWithoutRow(asProjectKind(product_mode), id, workspaceId, t(name.key, name.english)),
      project_type: 'design',
      product_mode,
      canvas_width: size.width,
      canvas_height: size.height,
      content: { pages: [page], designMetadata: { ...designMetadata, ...propertyIn(search) } },
    }
    return { project, pages: [page], isNew: true }
  }
  return <DesignEditor designId={id} begin={begin} />
}
