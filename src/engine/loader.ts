export const loader = {
  /** Rejects when the file cannot be fetched or is not JSON. */
  async json(path: string): Promise<unknown> {
    const response = await fetch(path);
    if (!response.ok) throw new Error(`${path}: HTTP ${response.status}`);
    return response.json();
  },
};
