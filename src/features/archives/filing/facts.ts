/**
 * Labelled rows for a contact, with placeholders for missing or empty values.
 */
export const contactFacts = (contact: { name?: string; phone?: string } | null | undefined) => ({
  '姓名：': contact?.name || '暂无',
  '手机号：': contact?.phone || '--',
})
