/** All that somebody can have typed, ticked or chosen in a form, as one text that can be compared. */
export function contentOf(form: HTMLElement): string {
  const fields = [...form.querySelectorAll('input, textarea, select')].map((field) =>
    field instanceof HTMLInputElement && (field.type === 'checkbox' || field.type === 'radio')
      ? field.checked
      : 'value' in field && field.value,
  )
  // Lists and tags show their choice in words.
  const choices = [...form.querySelectorAll('button, label')].map((part) => [
    part.textContent,
    part.getAttribute('aria-pressed'),
  ])
  return JSON.stringify([fields, choices])
}

/** Whether a text waits to be sent. What else is chosen where there is no button to save it has been saved at once, and so has what stands
    in a `data-saved`. */
export const hasTypedText = (form: HTMLElement): boolean =>
  [...form.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')].some(
    (field) =>
      !field.readOnly &&
      !field.closest('[data-saved]') &&
      !['checkbox', 'radio', 'range'].includes(field.type) &&
      field.value.trim() !== '',
  )
