import { backendClient } from '~/packages/db/backendClient'
import { refusedWords } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { translations } from '~/packages/core/translations'

/** Binary fields travel as base64url. */
const toBytes = (text: string) =>
  Uint8Array.from(atob(text.replaceAll('-', '+').replaceAll('_', '/')), (sign) => sign.charCodeAt(0))
const toText = (bytes: ArrayBuffer) =>
  btoa(String.fromCharCode(...new Uint8Array(bytes)))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '')

type KnownKey = { type: 'public-key'; id: string }

const keysIn = (known: KnownKey[] = []) => known.map((key) => ({ ...key, id: toBytes(key.id) }))
const { t } = translations

/** What the browser says when it could not ask a key, in words for people. */
function askedKey(error: unknown): Error {
  const name = error instanceof DOMException ? error.name : ''
  if (name === 'InvalidStateError') {
    return new Error(t('ui-settings:security.keyKnown', 'This security key is already one of yours'))
  }
  if (name === 'SecurityError') {
    return new Error(
      t('ui-settings:security.keyNeedsName', 'Security keys need an address with a name, such as localhost'),
    )
  }
  return new Error(t('ui-settings:security.regCancelled', 'Registration cancelled'))
}

function needSupport(): void {
  if (typeof PublicKeyCredential === 'undefined' || !navigator.credentials) {
    throw new Error(
      t('ui-settings:security.noWebauthnSupport', 'This browser does not support security keys / passkeys.'),
    )
  }
}

/** What was refused has words for people. Of all else they read ours. */
const orSay =
  (otherwise: string) =>
  (error: unknown): never => {
    throw new Error(refusedWords(error, otherwise), { cause: error })
  }

async function renewSession(): Promise<void> {
  const { error } = await backendClient.auth.refreshSession()
  if (error) throw error
}

/** Adds a security key to the signed-in person's account, under a name by which they know it. */
export async function registerSecurityKey(deviceName: string): Promise<void> {
  needSupport()
  const asked = { deviceName }
  const { registrationId, publicKey } = await callFunction('webauthn-register-options', asked).catch(
    orSay(t('ui-settings:security.regStartFailed', 'Failed to start security-key registration')),
  )
  const made = await navigator.credentials
    .create({
      publicKey: {
        ...publicKey,
        challenge: toBytes(publicKey.challenge),
        user: { ...publicKey.user, id: toBytes(publicKey.user.id) },
        excludeCredentials: keysIn(publicKey.excludeCredentials),
      },
    })
    .catch((error: unknown) => {
      throw askedKey(error)
    })
  if (!(made instanceof PublicKeyCredential) || !(made.response instanceof AuthenticatorAttestationResponse)) {
    throw askedKey(undefined)
  }
  const { clientDataJSON, attestationObject } = made.response
  const credential = {
    id: made.id,
    rawId: toText(made.rawId),
    type: made.type,
    response: { clientDataJSON: toText(clientDataJSON), attestationObject: toText(attestationObject) },
  }
  await callFunction('webauthn-register-verify', { registrationId, credential, deviceName }).catch(
    orSay(t('ui-settings:security.regKeyFailed', 'Failed to register security key')),
  )
  await renewSession()
}

/** Proves with a security key that it is really the person. */
export async function answerWithSecurityKey(): Promise<void> {
  needSupport()
  const { answerId, publicKey } = await callFunction('webauthn-answer-options', {})
  const given = await navigator.credentials
    .get({
      publicKey: {
        ...publicKey,
        challenge: toBytes(publicKey.challenge),
        allowCredentials: keysIn(publicKey.allowCredentials),
      },
    })
    .catch(() => null)
  if (!(given instanceof PublicKeyCredential) || !(given.response instanceof AuthenticatorAssertionResponse)) {
    throw new Error(t('login:secondFactor.keySilent', 'Your security key did not answer. Try again.'))
  }
  const { clientDataJSON, authenticatorData, signature } = given.response
  const credential = {
    id: given.id,
    rawId: toText(given.rawId),
    type: given.type,
    response: {
      clientDataJSON: toText(clientDataJSON),
      authenticatorData: toText(authenticatorData),
      signature: toText(signature),
    },
  }
  await callFunction('webauthn-answer-verify', { answerId, credential })
  await renewSession()
}
