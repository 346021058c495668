import type { DesignForm } from '~/modules/exchange/services/designs/exportDesign'

/** Each format with the names that templates give it. */
const names: Record<DesignForm, string[]> = {
  pdf: ['pdf', 'pdf-standard'],
  png: ['png', 'pictures'],
  jpg: ['jpg', 'jpeg', 'pictures'],
  svg: ['svg'],
  pptx: ['pptx', 'powerpoint'],
}

export const formLabels: Record<DesignForm, string> = { pdf: 'PDF', png: 'PNG', jpg: 'JPG', svg: 'SVG', pptx: 'PPTX' }

/** The formats that a template leaves open; all where it names none. */
export const openForms = (allowed: string[] | undefined): DesignForm[] =>
  (Object.keys(names) as DesignForm[]).filter(
    (form) => !allowed?.length || names[form].some((name) => allowed.includes(name)),
  )
