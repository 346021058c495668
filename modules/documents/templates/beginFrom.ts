/** Where a document begins from a template. With the id of the new one a reload, or a second click, begins no other. */
export const beginFromAddress = (templateId: string, newId: string = crypto.randomUUID()): string =>
  `/create/document-editor?from=${templateId}&new=${newId}`
