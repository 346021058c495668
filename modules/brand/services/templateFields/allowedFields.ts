import { ownRules } from '~/packages/core/templates/rules/decidingRule'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { resolveDesignPermissions, type DesignRules } from '~/shared/drawing/permissions/designPermissions'
import { textConstraintsToPermissions } from '~/packages/core/templates/rules/textRules'
import type { TemplateField } from './templateField'

/** The fields that the rules of a template leave open, each with what may be written there. */
export function allowedFields(fields: TemplateField[], pages: DesignPage[], rules: DesignRules): TemplateField[] {
  const { canOnElement } = resolveDesignPermissions({
    rules,
    projectType: 'design',
    viewOnly: false,
    openPage: () => pages[0],
  })
  return fields.flatMap((field) => {
    const page = pages.find(({ elements }) => elements.some(({ id }) => id === field.elementIds[0]))
    const element = page?.elements.find(({ id }) => id === field.elementIds[0])
    if (!element) return [field]
    if (!canOnElement(element, 'editContent', page)) return []
    const { specificTexts, charMax } = textConstraintsToPermissions(ownRules(element, rules.element_permissions))
    return [
      {
        ...field,
        ...(charMax && { validation: { ...field.validation, maxLength: charMax } }),
        ...(specificTexts?.length && { options: specificTexts.map((value) => ({ label: value, value })) }),
      },
    ]
  })
}
