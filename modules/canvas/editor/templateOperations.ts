import { pageCopier } from '~/modules/canvas/commands/copyElements'
import { insertPages } from '~/modules/canvas/commands/pages'
import { setImageAsBackground } from '~/modules/canvas/commands/setImageAsBackground'
import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { swapTemplateKeepingContent } from '~/shared/drawing/templates/swapTemplate'
import type { TemplateContent } from '~/shared/drawing/templates/templateContent'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import type { OpenDesign } from './openDesign'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'

export const templateLabel = text('editor:history.applyTemplate', 'Apply template')
const changeLabel = text('editor:history.changeTemplate', 'Change template')

const backgroundLabel = text('editor:history.backgroundRules', 'Rules for backgrounds')

/** What templates bring to a design, and what their authors decide about those made from them. */
export function templateOperations(design: OpenDesign, openPage: (pageId: string) => void) {
  const { store, state, metadata } = design
  const { t } = translations
  return {
    /** The page of a template takes the place of what was on the open one. */
    async handleApplyTemplate(elements: CanvasElement[], width: number, height: number, background?: PageBackground) {
      const { pageId } = state.get()
      const [template] = await withFreshMedia([{ elements, background }])
      const pages = store.pages.get()
      const next = pages.map((page) =>
        page.id === pageId
          ? { ...page, ...template, width, height, background: template?.background ?? page.background }
          : page,
      )
      design.run({ label: templateLabel, actions: actionsBetween(pages, next) }, undefined, 'template')
    },
    /** The pages of a template behind the open one, as copies of their own. */
    async handleAddTemplatePages(pages: DesignPage[], name: string) {
      const { pageId } = state.get()
      const copy = pageCopier()
      const added = pages.map((page, index): DesignPage => {
        const { permissions: _rules, ...rest } = page
        return {
          ...rest,
          id: crypto.randomUUID(),
          name: t('editor:pages.ofTemplate', '{{name}} - Page {{number}}', { name, number: index + 1 }),
          background: page.background && { ...page.background, id: crypto.randomUUID() },
          elements: copy(page.elements).elements,
        }
      })
      const [first] = added
      const change = insertPages(store.pages.get(), pageId, await withFreshMedia(added))
      if (design.run(change, undefined, 'template') && first) openPage(first.id)
    },
    /** Another template under what the person has put into the design, with its rules: one step, which one undo takes back. */
    swapTemplate(template: TemplateContent, formerPages?: DesignPage[]) {
      design.commitInteraction()
      const [currentPages, currentMetadata] = [store.pages.get(), metadata.get()]
      const { pages, metadata: next } = swapTemplateKeepingContent({
        currentPages,
        currentMetadata,
        newTemplatePages: template.pages,
        newTemplateId: template.id,
        newTemplateName: template.name,
        newTemplateLanguage: template.language,
        newTemplateMetadata: template.designMetadata,
        formerPages,
      })
      design.suppressHistory()
      // The rules of the former template have no say in its going.
      const viewed = design.viewMode.get()
      design.viewMode.set('template')
      design.run({ label: changeLabel, actions: actionsBetween(currentPages, pages) }, [], 'template')
      design.viewMode.set(viewed)
      design.changeRules(changeLabel, next)
      design.resumeHistory()
      const [first] = pages
      if (first) openPage(first.id)
    },
    /** Rules for the background of the open page, or of all; without any rule it is free again. */
    onBackgroundPermissionsChange(permissions: PermissionMap, scope: 'page' | 'all') {
      const pages = store.pages.get().filter(({ id }) => scope === 'all' || id === state.get().pageId)
      const ids = pages.flatMap(({ background }) => background?.id ?? [])
      if (!ids.length) return
      const rules = { ...metadata.get().element_permissions }
      for (const id of ids) {
        if (Object.keys(permissions).length) rules[id] = { ...permissions }
        else delete rules[id]
      }
      design.changeRules(backgroundLabel, { ...metadata.get(), element_permissions: rules })
    },
    onSetImageAsBackground({ id }: Pick<CanvasElement, 'id'>) {
      const change = setImageAsBackground(store, state.get().pageId, id)
      if (!change) {
        const title = t('editor:canvas.image.setAsBackgroundNoSource', 'This image has no file')
        return showToast({ kind: 'error', title })
      }
      if (design.run(change)) {
        showToast({ title: t('editor:canvas.image.setAsPageBackground', 'Image set as page background') })
      }
      return undefined
    },
  }
}
