type SamlPost = { action: string; SAMLRequest: string; RelayState: string }

/** Hands a request for a sign-in on to the service that answers it, the way such services expect. */
export function submitSamlPostForm({ action, ...fields }: SamlPost, page: Document = document): HTMLFormElement {
  const form = page.createElement('form')
  form.method = 'POST'
  form.action = action
  form.style.display = 'none'
  for (const name of ['SAMLRequest', 'RelayState'] as const) {
    const field = page.createElement('input')
    field.type = 'hidden'
    field.name = name
    field.value = fields[name]
    form.append(field)
  }
  page.body.append(form)
  form.submit()
  return form
}
