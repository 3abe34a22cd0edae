/*
 * Answers a token refresh with IM credentials issued for the requesting user.
 */
import { on } from '../core/rest'
import { issueImCredentials } from '../seed/users'

on('wukongRefreshToken', ({ user }) => issueImCredentials(user))
