/** Each authorization resolves with the code that the server exchanges for an account, or "" when none was given. */
export interface OauthService {
  providers(): Promise<string[]>
  /** Such as "iOS 17.2"; "" when the system does not tell. */
  osVersion(): string
  authorizeWithApple(): Promise<string>
  authorizeWithHuawei(): Promise<string>
}
