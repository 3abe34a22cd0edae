/*
 * Answers wukongRefreshToken with IM credentials issued for the requesting user.
 */
import { on } from '../../core/rest'
import { issueImCredentials } from '../../seed/account/users'

on('wukongRefreshToken', ({ user }) => issueImCredentials(user))
