import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { AuthProblem } from './authProblem'

const derive = promisify<string, Buffer, number, Buffer>(scrypt)

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  const key = await derive(password, salt, 32)
  return `scrypt:${salt.toString('hex')}:${key.toString('hex')}`
}

export async function isPassword(password: string, hash: string): Promise<boolean> {
  const [, salt = '', key = ''] = hash.split(':')
  const expected = Buffer.from(key, 'hex')
  const given = await derive(password, Buffer.from(salt, 'hex'), 32)
  return expected.length === given.length && timingSafeEqual(given, expected)
}

export function checkNewPassword(password: string): void {
  if (password.length < 8) throw new AuthProblem(422, 'weak_password', 'A password needs at least 8 characters')
}
