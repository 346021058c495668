import { expect, it } from 'vitest'
import { nativeSignInFailure } from './nativeSignInFailure'

it.each([
  [{ code: 12501, message: 'Error' }, 'cancelled'],
  [{ errorCode: '-1' }, 'cancelled'],
  [new Error('The user canceled the sign-in flow.'), 'cancelled'],
  [{ message: 'com.apple.AuthenticationServices error 1001.' }, 'cancelled'],
  [{ code: '16', message: 'cancelled' }, 'cancelled by setup'],
  [{ message: '[16] Account reauth failed, cancelled' }, 'cancelled by setup'],
  [new Error('Error 110012'), 'Error 110012'],
  ['No network', 'No network'],
])('reads %o', (failure, message) => {
  const error = nativeSignInFailure(failure)
  const isSetup = message === 'cancelled by setup'
  expect(error.message).toBe(isSetup ? (failure as { message: string }).message : message)
})
