import { useQuery, useQueryClient } from '@tanstack/react-query'
import type { Component, Editor } from 'grapesjs'
import { useEffect } from 'react'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { formMarkup } from '~/packages/core/forms/formMarkup'
import { addressOfOldForm, contentOfForm, formAttribute, readFirstForm, websiteFormsQuery } from './websiteForms'

/** Shows forms where a page names them. Visitors get them anew each time, so the page itself stays as it is. */
export function useShownForms(workspaceId: string, builder: Editor | undefined, isReadOnly: boolean): void {
  const { data: forms } = useQuery(websiteFormsQuery(workspaceId))
  const queryClient = useQueryClient()
  const hasTexts = useTextsReady('forms')
  useEffect(() => {
    if (!builder || !forms || !hasTexts) return undefined
    let first: Promise<string> | undefined
    const choose = async (part: Component) => {
      try {
        first ??= readFirstForm(workspaceId)
        const id = await first
        if (part.getAttributes()[formAttribute] !== '') return
        builder.UndoManager.skip(() => part.addAttributes({ [formAttribute]: id }))
        if (!forms.some((form) => form.id === id)) {
          void queryClient.invalidateQueries({ queryKey: websiteFormsQuery(workspaceId).queryKey })
        }
      } catch {
        // The server finds the same one for visitors.
      }
    }
    const ofAddresses = new Map<string, string>()
    /** Visitors get the form of the address. Here it stands in the place of what once opened their mail program. */
    const findOld = async (address: string) => {
      if (ofAddresses.has(address) || isReadOnly) return
      ofAddresses.set(address, '')
      try {
        // Without an address the answers go to the company.
        const id = await readFirstForm(workspaceId, address || ' ')
        ofAddresses.set(address, id)
        if (forms.some((form) => form.id === id)) showAll()
        else void queryClient.invalidateQueries({ queryKey: websiteFormsQuery(workspaceId).queryKey })
      } catch {
        // It stands there as before.
      }
    }
    const show = (part: Component) => {
      const element = part.getEl()
      const address = addressOfOldForm(part)
      if (address !== undefined) void findOld(address)
      const wanted = address === undefined ? part.getAttributes()[formAttribute] : ofAddresses.get(address)
      if (typeof wanted !== 'string' || !element) return
      if (wanted === '' && address === undefined && !isReadOnly) void choose(part)
      const form = forms.find(({ id }) => id === wanted)
      if (!form) return
      element.innerHTML = formMarkup(contentOfForm(form), { id: `form-${form.id}` })
      for (const child of element.children)
        if (child instanceof (child.ownerDocument.defaultView ?? globalThis).HTMLElement)
          child.style.pointerEvents = 'none'
    }
    const showAll = () => {
      for (const part of builder.getWrapper()?.find(`[${formAttribute}], form`) ?? []) show(part)
    }
    showAll()
    const events = 'component:mount component:update:attributes component:update:components'
    builder.on(events, show)
    builder.on('page:select canvas:frame:load', showAll)
    return () => {
      builder.off(events, show)
      builder.off('page:select canvas:frame:load', showAll)
    }
  }, [builder, forms, hasTexts, isReadOnly, queryClient, workspaceId])
}
