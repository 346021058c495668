import { useState } from 'react'
import * as v from 'valibot'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'

export type PickedFile = { id: string; name: string }

/** As much of Google's own dialog as is used here. */
type Picked = { action: string; docs?: PickedFile[] }
type Builder = {
  addView: (view: object) => Builder
  enableFeature: (name: string) => Builder
  setOAuthToken: (token: string) => Builder
  setDeveloperKey: (key: string) => Builder
  setAppId: (id: string) => Builder
  setLocale: (language: string) => Builder
  setCallback: (hear: (picked: Picked) => void) => Builder
  build: () => { setVisible: (isVisible: boolean) => void }
}
type Google = {
  picker: {
    PickerBuilder: new () => Builder
    DocsView: new () => object
    Feature: { MULTISELECT_ENABLED: string }
  }
}
declare global {
  var google: Google | undefined
  var gapi: { load: (name: string, then: () => void) => void } | undefined
}

const script = 'https://apis.google.com/js/api.js'
const access = v.object({ token: v.string(), key: v.string(), appId: v.string() })
let loading: Promise<Google> | undefined

const load = () =>
  new Promise<Google>((resolve, reject) => {
    const element = document.createElement('script')
    element.src = script
    element.addEventListener('error', () => reject(new Error('The picker could not be loaded')))
    element.addEventListener('load', () =>
      globalThis.gapi?.load('picker', () => {
        if (globalThis.google) resolve(globalThis.google)
        else reject(new Error('The picker could not be loaded'))
      }),
    )
    document.head.append(element)
  })

function loadPicker(): Promise<Google> {
  loading ??= load().catch((error: unknown) => {
    loading = undefined
    throw error
  })
  return loading
}

type Wish = {
  connectionId: string
  multiSelect: boolean
  /** Google's dialog stands, and can be used only while no dialog of ours holds the focus. */
  onOpen?: () => void
  onCancel?: () => void
  onPicked: (files: PickedFile[]) => void
  onError: (message: string, code: string) => void
}

/** Google's own dialog, in which people choose what Zorvex gets to see of their drive. */
export function useGoogleDrivePicker() {
  const { i18n } = useTranslation('common')
  const [isOpening, setOpening] = useState(false)
  const openPicker = async ({ connectionId, multiSelect, onOpen, onCancel, onPicked, onError }: Wish) => {
    setOpening(true)
    try {
      const [{ picker }, answer] = await Promise.all([
        loadPicker(),
        callFunction('google-drive-api', { action: 'get-picker-access', connectionId }),
      ])
      const { token, key, appId } = v.parse(access, answer)
      const hear = ({ action, docs = [] }: Picked) => {
        if (action === 'picked') onPicked(docs.map(({ id, name }) => ({ id, name })))
        else if (action === 'cancel') onCancel?.()
      }
      const builder = new picker.PickerBuilder()
        .addView(new picker.DocsView())
        .setOAuthToken(token)
        .setDeveloperKey(key)
        .setAppId(appId)
        .setLocale(i18n.language)
        .setCallback(hear)
      if (multiSelect) builder.enableFeature(picker.Feature.MULTISELECT_ENABLED)
      const dialog = builder.build()
      onOpen?.()
      dialog.setVisible(true)
    } catch (error) {
      onError(error instanceof Error ? error.message : String(error), loading ? 'access' : 'script')
    } finally {
      setOpening(false)
    }
  }
  return { openPicker, isOpening }
}
