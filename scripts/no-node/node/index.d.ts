// Stands in for Node's types where Node is not there: the types of node-forge would bring them in for every file.

// What pages, workers and Node all have, beyond the language.
declare function atob(base64: string): string;
declare function btoa(bytes: string): string;
