"""What the networks have in common that look at all signs of a formula together: each sign asks all others what they are and where they lie."""
import torch
from torch import nn

heads, near = 4, 32


def blurred(look):
    """The first network is less sure of strangers, and errs more: some hands and prints are hard to read throughout."""
    calm = torch.exp(0.25 * torch.randn(len(look), 1, 1))
    return torch.where(look > 0, 1 - (1 - look) * calm + 0.05 * torch.randn_like(look), look).clamp(0, 1)


class Layer(nn.Module):
    def __init__(self, wide, inner):
        super().__init__()
        self.ask = nn.Linear(wide, 3 * wide)
        self.take = nn.Linear(wide, wide)
        self.grow = nn.Linear(wide, inner)
        self.shrink = nn.Linear(inner, wide)

    def forward(self, x, bias):
        b, n, wide = x.shape
        q, k, v = self.ask(even(x)).reshape(b, n, 3, heads, wide // heads).permute(2, 0, 3, 1, 4)
        weights = torch.softmax((q @ k.transpose(2, 3)).float() * (wide // heads) ** -0.5 + bias, 3)
        x = x + self.take((weights.to(v.dtype) @ v).transpose(1, 2).reshape(b, n, wide))
        return x + self.shrink(torch.relu(self.grow(even(x))))


def even(x):
    """Brings the numbers of each sign to the mean 0 and the size 1."""
    return nn.functional.layer_norm(x.float(), x.shape[-1:])


def soft(x):
    return x / (1 + x.abs())


def pairs(box, members):
    l, t, r, b = (side[:, None, :] for side in box.unbind(2))
    L, T, R, B = (side[:, :, None] for side in box.unbind(2))
    own = members[:, :, None, :, None] == members[:, None, :, None, :]
    shared = (own & (members >= 0)[:, :, None, :, None]).any(4).any(3)
    same = torch.eye(box.shape[1]).expand(shared.shape)
    return torch.stack([
        soft((l + r - L - R) / 2), soft((t + b - T - B) / 2), soft(l - R), soft(L - r), soft(t - B), soft(T - b), soft(t - T), soft(b - B),
        torch.log((b - t + 0.1) / (B - T + 0.1)) / 2, torch.log((r - l + 0.1) / (R - L + 0.1)) / 2, shared, same], 3)
