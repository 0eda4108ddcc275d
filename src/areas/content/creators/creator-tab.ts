/** `type` in the address of a member's page: the tab that opens. The mall calls posts "grass". */
export const CreatorTab = { materials: 'material', posts: 'grass' } as const
export type CreatorTab = (typeof CreatorTab)[keyof typeof CreatorTab]
