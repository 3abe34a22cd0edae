import {
  createCipheriv,
  createDecipheriv,
  createHash,
  createPublicKey,
  diffieHellman,
  generateKeyPairSync,
  randomBytes,
} from 'node:crypto'

export type Cipher = ReturnType<typeof exchangeKeys>

const md5 = (text: string) => createHash('md5').update(text).digest('hex')

/** The server's half of the protocol's key exchange (X25519), and the AES cipher that both ends derive from it. */
export function exchangeKeys(clientKey: string) {
  const { publicKey, privateKey } = generateKeyPairSync('x25519')
  const x = Buffer.from(clientKey, 'base64').toString('base64url')
  const peerKey = createPublicKey({ format: 'jwk', key: { kty: 'OKP', crv: 'X25519', x } })
  const key = md5(diffieHellman({ privateKey, publicKey: peerKey }).toString('base64')).slice(0, 16)
  const salt = randomBytes(8).toString('hex')

  function encrypt(plain: string) {
    const cipher = createCipheriv('aes-128-cbc', key, salt)
    return Buffer.concat([cipher.update(plain), cipher.final()]).toString('base64')
  }

  function decrypt(encrypted: string) {
    const cipher = createDecipheriv('aes-128-cbc', key, salt)
    return Buffer.concat([cipher.update(encrypted, 'base64'), cipher.final()]).toString()
  }

  return {
    serverKey: Buffer.from(publicKey.export({ format: 'jwk' }).x ?? '', 'base64url').toString('base64'),
    salt,
    encrypt,
    decrypt,
    /** The `msgKey` with which a packet proves its fields. */
    sign: (...fields: (string | number)[]) => md5(encrypt(fields.join(''))),
  }
}
