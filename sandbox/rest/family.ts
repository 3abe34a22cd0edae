/*
 * Returns one family member to its owner alone, with the owner's id stripped from the answer.
 */
import { notFound } from '../core/answers'
import { on } from '../core/rest'
import { familyMembers } from '../seed/family'

on('getFamilyMember', ({ params, user }) => {
  const { userId, ...member } = familyMembers().get(params.id)
  return userId === user.id ? member : notFound()
})
