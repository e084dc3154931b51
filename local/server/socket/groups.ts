/** Who hears a game, a room or a club. Membership belongs to the player, so it outlasts a lost connection. */
export class Groups {
  private readonly groups = new Map<string, Set<string>>();

  join(groupId: string, playerId: string): void {
    this.groups.set(groupId, (this.groups.get(groupId) ?? new Set<string>()).add(playerId));
  }

  leave(groupId: string, playerId: string): void {
    const members = this.groups.get(groupId);
    members?.delete(playerId);
    if (members?.size === 0) this.disband(groupId);
  }

  disband(groupId: string): void {
    this.groups.delete(groupId);
  }

  has(groupId: string, playerId: string): boolean {
    return this.groups.get(groupId)?.has(playerId) ?? false;
  }

  members(groupId: string): string[] {
    return [...(this.groups.get(groupId) ?? [])];
  }
}
